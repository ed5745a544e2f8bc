#include "quarrow/economy/lives/LifeUiController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifePopups.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Economy {

using namespace Infrastructure;
using Level::LostItemData;
using Level::LostItemType;

LifeUiController::LifeUiController(const ConfigProvider& configProvider, LifeController& lifeController,
                                   PopupService& popupService, const Level::LevelService& levelService,
                                   const Level::LevelSessionStateService& sessionStateService,
                                   SuperSpeed::SuperSpeedController& superSpeedController,
                                   LavaQuest::LavaQuestStateController& lavaQuest,
                                   LavaQuest::LavaQuestEventPopupController& lavaQuestPopups,
                                   const ShopUi::ShopDoor& shopDoor,
                                   Events::LevelFinishEvent& levelFinishEvent)
    : config_(configProvider.Get<LifeUiConfiguration>()),
      lifeController_(lifeController),
      popupService_(popupService),
      levelService_(levelService),
      sessionStateService_(sessionStateService),
      superSpeedController_(superSpeedController),
      lavaQuest_(lavaQuest),
      lavaQuestPopups_(lavaQuestPopups),
      shopDoor_(shopDoor),
      levelFinishEvent_(levelFinishEvent) {}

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
    lostItems_ = {};
}

// ---- The refill

Engine::Task<> LifeUiController::ShowBuyLifePopupAsync() {
    buyLifePopup_ = co_await popupService_.GetAsync<BuyLifePopup>();
    buyLifePopup_->SetUp(lifeController_.LifePrice(), [this] { BuyLife(); });
    buyLifePopup_->Initialize();
    RefreshBuyLifePopup();
    buyLifePopup_->Open();
}

void LifeUiController::RefreshBuyLifePopup() {
    auto [isFull, secondsLeft] = lifeController_.GetUpdateData();
    buyLifePopup_->UpdateData(lifeController_.LifeAmount(),
                              isFull ? LocalizationService::I().Get(LocKeys::Life::FullLife)
                                     : TimeUtils::GetTimeString(secondsLeft, ":", false));
    if (config_.RewardedLifeEnabled() && !isFull && lifeController_.RewardedLifeAvailable()) {
        buyLifePopup_->SetReward([this] { TakeRewardedLife(); });
    } else {
        buyLifePopup_->SetReward({});
    }
}

void LifeUiController::BuyLife() {
    if (lifeController_.TryBuyLife()) {
        buyLifePopup_->Close();
    } else {
        shopDoor_.HandleNotEnough(CurrencyType::Coins, PurchaseSystem::ShopOpenSource::BuyLifePopup);
    }
}

void LifeUiController::TakeRewardedLife() {
    lifeController_.AddRewardedLife();
    buyLifePopup_->Close();
}

// ---- Leaving a level

Engine::Task<> LifeUiController::ShowQuitLevelPopupAsync() {
    quitLevelPopup_ = co_await popupService_.GetAsync<QuitLevelPopup>();
    quitLevelPopup_->SetUp([this](QuitLevelState state) { HandleQuit(state); });
    quitLevelPopup_->Initialize();
    quitLevelPopup_->ShowLife();
    quitLevelPopup_->Open();
}

void LifeUiController::HandleQuit(QuitLevelState state) {
    if (!sessionStateService_.IsGameLevelInProcess()) {
        OnQuitHandled.Raise(false);
        return;
    }
    std::vector<LostItemData> lost = lostItems_ ? lostItems_() : std::vector<LostItemData>();
    auto isMoreThanALife = [](const LostItemData& item) { return item.lostItemType != LostItemType::Lives; };
    if (state == QuitLevelState::LoseLife && std::ranges::any_of(lost, isMoreThanALife)) {
        quitLevelPopup_->ShowLostItems(std::move(lost));
        return;
    }
    lifeController_.LoseLife();
    levelFinishEvent_.ExecuteWithFail(
        levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(), Level::LoseReason::LevelExit,
        levelService_.GetCurrentLevelData().difficulty, levelService_.CurrentLevelLoseCount());
    superSpeedController_.HandleLevelFinish(false);
    lavaQuest_.ScheduleActionLoose();
    quitLevelPopup_->Close();
    tasks_.Run(FinishQuitAsync());
}

Engine::Task<> LifeUiController::FinishQuitAsync() {
    co_await lavaQuestPopups_.PlayScheduledActionAsync();
    OnQuitHandled.Raise(true);
}

}  // namespace Features::Economy
