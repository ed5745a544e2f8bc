#include "quarrow/economy/lives/LifeUiController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifePopups.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Economy {

using namespace Infrastructure;

LifeUiController::LifeUiController(const ConfigProvider& configProvider, LifeController& lifeController,
                                   PopupService& popupService, const ShopUi::ShopDoor& shopDoor)
    : config_(configProvider.Get<LifeUiConfiguration>()),
      lifeController_(lifeController),
      popupService_(popupService),
      shopDoor_(shopDoor) {}

LifeUiController::~LifeUiController() = default;

void LifeUiController::Initialize() {
    subscriptions_ += lifeController_.OnTimerUpdate.Subscribe([this](const LifeController::UpdateData&) {
        if (buyLifePopup_ && buyLifePopup_->IsOpened()) RefreshBuyLifePopup();
    });
    subscriptions_ += popupService_.OnChangeState.Subscribe([this](PopupBase& popup, PopupState state) {
        if (&popup != buyLifePopup_.Get()) return;
        if (state == PopupState::BeginOpen) OnShowCurrencyRequest.Raise(true);
        if (state == PopupState::BeginClose) OnShowCurrencyRequest.Raise(false);
    });
}

void LifeUiController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
}

Engine::Task<> LifeUiController::ShowBuyLifePopupAsync() {
    if (!IsLifeMissing()) co_return;
    buyLifePopup_ = co_await popupService_.GetAsync<BuyLifePopup>();
    buyLifePopup_->SetUp(lifeController_.LifePrice(), [this] { BuyLife(); });
    buyLifePopup_->Initialize();
    RefreshBuyLifePopup();
    buyLifePopup_->Open();
}

bool LifeUiController::IsLifeMissing() const {
    return !lifeController_.HasMaxLifeAmount() && !lifeController_.IsInfiniteLife();
}

void LifeUiController::RefreshBuyLifePopup() {
    // Lives came back while the player looked, or were bought in the shop.
    if (!IsLifeMissing()) return buyLifePopup_->Close();
    buyLifePopup_->UpdateData(
        lifeController_.LifeAmount(),
        TimeUtils::GetTimeString(lifeController_.GetUpdateData().secondsLeft, ":", false));
    if (config_.RewardedLifeEnabled() && lifeController_.RewardedLifeAvailable()) {
        buyLifePopup_->SetReward([this] { TakeRewardedLife(); });
    } else {
        buyLifePopup_->SetReward({});
    }
}

void LifeUiController::BuyLife() {
    if (!IsLifeMissing() || lifeController_.TryBuyLife()) {
        buyLifePopup_->Close();
    } else {
        shopDoor_.HandleNotEnough(CurrencyType::Coins, PurchaseSystem::ShopOpenSource::BuyLifePopup);
    }
}

void LifeUiController::TakeRewardedLife() {
    lifeController_.AddRewardedLife();
    buyLifePopup_->Close();
}

}  // namespace Features::Economy
