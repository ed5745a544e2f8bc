#include "quarrow/economy/currency_hud/CurrencyHudService.h"

#include "engine/ui/Place.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/economy/lives/TextKeys.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Economy {

using namespace Infrastructure;

namespace {

bool IsInSight(CurrencyType currency, CurrencyHudMode mode) {
    switch (mode) {
        case CurrencyHudMode::Meta:
        case CurrencyHudMode::ShowAll:
            return true;
        case CurrencyHudMode::BuyLifePopup:
        case CurrencyHudMode::ResurrectPopup:
            return currency == CurrencyType::Coins;
        case CurrencyHudMode::Game:
        case CurrencyHudMode::HideAll:
            return false;
    }
    return false;
}

}  // namespace

CurrencyUIRoot& BuildCurrencyUIRoot(Engine::SceneObject& hud) {
    return Engine::Place(hud.AddChild("Currencies")).Fill().Add<CurrencyUIRoot>();
}

CurrencyHudService::CurrencyHudService(const MainUIProvider& mainUIProvider,
                                       const ConfigProvider& configProvider, Wallet& wallet,
                                       LifeController& lifeController, LifeUiController& lifeUiController,
                                       const Pool::PoolService& poolService, const ShopUi::ShopDoor& shopDoor)
    : mainUIProvider_(mainUIProvider),
      currencyUIRoot_(mainUIProvider.Hud().Part<CurrencyUIRoot>()),
      currencyConfig_(configProvider.Get<CurrencyConfig>()),
      wallet_(wallet),
      lifeController_(lifeController),
      lifeUiController_(lifeUiController),
      poolService_(poolService),
      shopDoor_(shopDoor) {}

void CurrencyHudService::Initialize() {
    if (!hudElements_.empty()) return;
    for (const CurrencyData& row : currencyConfig_.Items()) {
        if (row.inHud) AddCounter(row.currencyType);
    }
    subscriptions_ += wallet_.OnChange.Subscribe([this](const Transaction& change) {
        if (change.updateHud)
            Refresh(change.currency, GetArrived(change.currency), change.isAnimated, ActionType::Set);
    });
    subscriptions_ += lifeController_.OnTimerUpdate.Subscribe(
        [this](const LifeController::UpdateData& data) { RefreshLifeTimer(data); });
    subscriptions_ += lifeUiController_.OnShowCurrencyRequest.Subscribe(
        [this](bool needShow) { needShow ? SetMode(CurrencyHudMode::BuyLifePopup, false) : ResetMode(); });
    RefreshLifeTimer(lifeController_.GetUpdateData());
    SetMode(CurrencyHudMode::HideAll, true);
}

void CurrencyHudService::Deinitialize() {
    subscriptions_.Clear();
    for (auto& [currency, counter] : hudElements_) {
        if (counter) counter->Object().Destroy();
    }
    hudElements_.clear();
}

void CurrencyHudService::AddCounter(CurrencyType currency) {
    // Beside each other, between the player's picture and the settings.
    constexpr float Left = 190, Width = 308, Gap = 46;
    bool isLife = currency == CurrencyType::Life;
    CurrencyUI& counter =
        AddCurrencyUI(currencyUIRoot_.Object(), currency, {.width = Width, .hasPlus = true});
    float left = Left + static_cast<float>(hudElements_.size()) * (Width + Gap);
    Engine::Place(counter).On(Engine::Spot::TopLeft, {left + Width / 2, -88});
    counter.Construct(poolService_);
    counter.RefreshValue(wallet_.GetCount(currency), false);
    counter.SetCallback([this, isLife] {
        if (isLife) {
            lifeUiController_.ShowBuyLifePopup();
        } else {
            shopDoor_.Enter(PurchaseSystem::ShopOpenSource::CurrencyHud);
        }
    });
    counter.SetClickable(isLife);
    hudElements_[currency] = counter;
}

void CurrencyHudService::SetMode(CurrencyHudMode mode, bool isBase) {
    if (isBase) baseMode_ = mode;
    // A popup that sells for coins keeps them in the light.
    bool isOverPopup = mode == CurrencyHudMode::BuyLifePopup || mode == CurrencyHudMode::ResurrectPopup;
    currencyUIRoot_.Object().SetParent(isOverPopup ? mainUIProvider_.OverPopupRoot()
                                                   : mainUIProvider_.Hud().Object());
    for (auto& [currency, counter] : hudElements_) counter->Object().SetActive(IsInSight(currency, mode));
    if (auto coins = hudElements_.find(CurrencyType::Coins); coins != hudElements_.end())
        coins->second->SetClickable(!isOverPopup && shopDoor_.IsOpen());
}

void CurrencyHudService::Refresh(CurrencyType currency, int value, bool isAnimated, ActionType actionType) {
    // What still flies when the game is left ends after the counters.
    if (auto found = hudElements_.find(currency); found != hudElements_.end() && found->second)
        found->second->RefreshValue(value, isAnimated, actionType);
}

void CurrencyHudService::RefreshOnIncrease(CurrencyType currency, int value) {
    if (GetCurrentState(currency) < value) Refresh(currency, value, true, ActionType::Set);
}

int CurrencyHudService::GetArrived(CurrencyType currency) const {
    auto coming = onTheirWay_.find(currency);
    // Some of it may be spent already.
    return std::max(wallet_.GetCount(currency) - (coming == onTheirWay_.end() ? 0 : coming->second), 0);
}

CurrencyOnItsWay::CurrencyOnItsWay(CurrencyHudService& hud, std::map<CurrencyType, int> amounts)
    : hud_(hud), amounts_(std::move(amounts)) {
    for (auto [currency, amount] : amounts_) hud_.onTheirWay_[currency] += amount;
}

CurrencyOnItsWay::~CurrencyOnItsWay() {
    for (auto [currency, amount] : amounts_) {
        hud_.onTheirWay_[currency] -= amount;
        hud_.Refresh(currency, hud_.GetArrived(currency), true, ActionType::Set);
    }
}

int CurrencyHudService::GetCurrentState(CurrencyType currency) const {
    auto found = hudElements_.find(currency);
    return found == hudElements_.end() ? -1 : found->second->Value();
}

const Engine::RectTransform* CurrencyHudService::TryGetIconTarget(CurrencyType currency) const {
    auto found = hudElements_.find(currency);
    return found == hudElements_.end() ? nullptr : &found->second->IconTransform();
}

void CurrencyHudService::RefreshLifeTimer(const LifeController::UpdateData& data) {
    auto found = hudElements_.find(CurrencyType::Life);
    if (found == hudElements_.end()) return;
    CurrencyUI& lives = *found->second;
    bool isInfinite = lifeController_.IsInfiniteLife();
    lives.SetInfinite(isInfinite);
    lives.SetClickable(!data.isFull && !isInfinite);
    if (isInfinite) {
        lives.SetAdditionalText(
            TimeUtils::GetTimeString(lifeController_.GetInfiniteExpiresSeconds(), 100, false, true));
    } else if (data.isFull) {
        lives.SetAdditionalText(TextOf(LocKeys::Life::FullLife));
    } else {
        lives.SetAdditionalText(TimeUtils::GetTimeString(data.secondsLeft, ":", false));
    }
}

}  // namespace Features::Economy
