// The counters at the head of the menu: coins and lives, with the time to the next life. They live for the
// whole run; a mode says which of them are in sight. Changes of the wallet appear by themselves, unless they
// were made without `updateHud`: then the feature that made them shows them, as flying coins do. While they
// are on their way, the counter leaves them out:
//
//     CurrencyOnItsWay coins(currencyHud, reward);    // the counter counts up when this goes
#pragma once

#include <map>

#include "engine/base/Enum.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/currency_hud/CurrencyUI.h"
#include "quarrow/economy/lives/LifeController.h"

namespace Infrastructure {
class MainUIProvider;
}

namespace Features::ShopUi {
class ShopDoor;
}

namespace Features::Economy {

class CurrencyConfig;
class LifeUiController;
class Wallet;

// Where the counters stand.
class CurrencyUIRoot final : public Engine::Component {};
CurrencyUIRoot& BuildCurrencyUIRoot(Engine::SceneObject& hud);

ENGINE_ENUM(CurrencyHudMode, int32_t, Meta = 0, Game = 1, BuyLifePopup = 2, ResurrectPopup = 3,
            ShowAll = 9998, HideAll = 9999);

class CurrencyHudService final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISystemDeinitializable {
public:
    CurrencyHudService(const Infrastructure::MainUIProvider& mainUIProvider,
                       const Infrastructure::ConfigProvider& configProvider, Wallet& wallet,
                       LifeController& lifeController, LifeUiController& lifeUiController,
                       const Infrastructure::Pool::PoolService& poolService,
                       const ShopUi::ShopDoor& shopDoor);

    void Initialize() override;
    void Deinitialize() override;

    // A base mode is the one to return to.
    void SetMode(CurrencyHudMode mode, bool isBase);
    void ResetMode() { SetMode(baseMode_, true); }

    // All of these do nothing for a currency without a counter.
    void Refresh(CurrencyType currency, int value, bool isAnimated, ActionType actionType);
    // Only upwards.
    void RefreshOnIncrease(CurrencyType currency, int value);
    // What the player has, without what is still on its way to the counter.
    int GetArrived(CurrencyType currency) const;
    // What the counter shows; -1 when there is none.
    int GetCurrentState(CurrencyType currency) const;
    // Where the currency flies to; null when there is no counter.
    const Engine::RectTransform* TryGetIconTarget(CurrencyType currency) const;

private:
    friend class CurrencyOnItsWay;
    void AddCounter(CurrencyType currency);
    void RefreshLifeTimer(const LifeController::UpdateData& data);

    const Infrastructure::MainUIProvider& mainUIProvider_;
    CurrencyUIRoot& currencyUIRoot_;
    const CurrencyConfig& currencyConfig_;
    Wallet& wallet_;
    LifeController& lifeController_;
    LifeUiController& lifeUiController_;
    const Infrastructure::Pool::PoolService& poolService_;
    const ShopUi::ShopDoor& shopDoor_;

    std::map<CurrencyType, Engine::Ref<CurrencyUI>> hudElements_;
    std::map<CurrencyType, int> onTheirWay_;
    CurrencyHudMode baseMode_ = CurrencyHudMode::Meta;
    Engine::Subscriptions subscriptions_;
};

// The currencies of a reward that was paid. Put it where the effect that brings them ends, on every way out.
class CurrencyOnItsWay {
public:
    CurrencyOnItsWay(CurrencyHudService& hud, std::map<CurrencyType, int> amounts);
    CurrencyOnItsWay(const CurrencyOnItsWay&) = delete;
    CurrencyOnItsWay& operator=(const CurrencyOnItsWay&) = delete;
    ~CurrencyOnItsWay();

private:
    CurrencyHudService& hud_;
    const std::map<CurrencyType, int> amounts_;
};

}  // namespace Features::Economy
