// Tells the player of currencies that came without a screen of their own: a popup with a heap of each, and
// when it is closed they fly to their counters. The wallet has them already.
//
//     display.Schedule(CurrencyType::Coins, 500);
//     display.ExecuteScheduled();
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/words/CurrencyType.h"

namespace Infrastructure {
class ConfigProvider;
class PopupService;
}  // namespace Infrastructure

namespace Features::Economy {

class CurrencyHudFxService;

struct ReceivedCurrency {
    CurrencyType currency{};
    int32_t amount = 0;
};

class CurrencyRewardDisplayService final : public Infrastructure::ISystemDeinitializable {
public:
    CurrencyRewardDisplayService(Infrastructure::PopupService& popupService,
                                 CurrencyHudFxService& currencyHudFxService)
        : popupService_(popupService), currencyHudFxService_(currencyHudFxService) {}

    // Each has its own place in the popup, also when a currency comes twice.
    void Schedule(CurrencyType currency, int32_t amount) { scheduled_.push_back({currency, amount}); }
    void ExecuteScheduled();

    void Deinitialize() override;

private:
    Engine::Task<> ShowAsync(std::vector<ReceivedCurrency> received);

    Infrastructure::PopupService& popupService_;
    CurrencyHudFxService& currencyHudFxService_;
    std::vector<ReceivedCurrency> scheduled_;
    Engine::TaskScope tasks_;
};

class CurrencyRewardDisplayPopup final : public Infrastructure::PopupBase {
public:
    explicit CurrencyRewardDisplayPopup(Engine::SceneObject& slotRoot) : slotRoot_(slotRoot) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider) {
        configProvider_ = &configProvider;
    }

    void SetUp(const std::vector<ReceivedCurrency>& received);

private:
    Engine::Ref<Engine::SceneObject> slotRoot_;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
};
CurrencyRewardDisplayPopup& BuildCurrencyRewardDisplayPopup(Engine::SceneObject& popup);

}  // namespace Features::Economy
