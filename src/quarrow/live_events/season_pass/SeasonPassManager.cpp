#include "quarrow/live_events/season_pass/SeasonPassManager.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassBonusBankRewardPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStartEndPopup.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::SeasonPass {

using Engine::DateTime;
using Infrastructure::TimeCycleType;
using enum SeasonPassStateType;

SeasonPassManager::SeasonPassManager(
    const Infrastructure::ConfigProvider& configProvider, Infrastructure::DateTimeService& dateTimeService,
    Infrastructure::TimeCyclesService& timeCyclesService, Level::LevelService& levelService,
    Events::LevelFinishEvent& levelFinishEvent, Scoring::ScoringVisualizeService* scoringVisualizeService,
    Economy::RewardApplyController& rewardApplyController, Economy::UnseenRewards& unseenRewards,
    Economy::LifeController& lifeController, PlayerProfile::PlayerProfileController& playerProfileController,
    Infrastructure::ProgressSaver& saver, Infrastructure::AnalyticSender& analytics,
    const Social::AnalyticsContextCreator& analyticsContext)
    : config_(configProvider.Get<SeasonPassConfig>()),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService),
      levelService_(levelService),
      levelFinishEvent_(levelFinishEvent),
      scoringVisualizeService_(scoringVisualizeService),
      rewardApplyController_(rewardApplyController),
      unseenRewards_(unseenRewards),
      lifeController_(lifeController),
      playerProfileController_(playerProfileController),
      saver_(saver),
      analytics_(analytics, analyticsContext, rewardApplyController) {}

void SeasonPassManager::Load(Infrastructure::Progress& progress) {
    saveState_ = &progress.gameState.seasonPassState.Open<SeasonPassState>();
}

void SeasonPassManager::Initialize() {
    rewardController_.reset();
    if (!config_.Feature().isEnabled) {
        // A player who has paid keeps what came with the pass until the season ends.
        const auto time = dateTimeService_.TryGetServerTime();
        if (time.isTrusted && saveState_->endDate <= time.now) DisableSeasonPassRewards();
        return;
    }
    rewardController_.emplace(config_, *saveState_, rewardApplyController_, analytics_);
    InitCurrentState();
    subscriptions_ += levelService_.OnLevelIncremented.Subscribe([this] { InitCurrentState(); });
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType cycle) {
        if (cycle == TimeCycleType::Monthly) InitCurrentState();
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { InitCurrentState(); });
    subscriptions_ += levelFinishEvent_.Subscribe([this] {
        if (!levelFinishEvent_.isWin || !IsInProgress()) return;
        ScheduleCount(levelFinishEvent_.winStreakMultiplier * levelFinishEvent_.levelDifficultyMultiplier *
                      config_.Feature().giveCountPerLevel);
    });
    subscriptions_ +=
        rewardApplyController_.OnComplexRewardApply.Subscribe([this](const Economy::ComplexReward& reward) {
            if (reward.fullSeasonPassPremium) TakePremium();
        });
}

// ---- How it stands

int SeasonPassManager::GetUnlockLevel() const {
    return config_.Feature().unlockLevel;
}
bool SeasonPassManager::IsUnlocked() const {
    return levelService_.CurrentLevelNumber() >= GetUnlockLevel();
}
bool SeasonPassManager::CanShowWidget() const {
    return levelService_.CurrentLevelNumber() >= config_.Feature().showWidgetLevel;
}
double SeasonPassManager::GetTimeRest() const {
    return std::max(saveState_->endDate - dateTimeService_.TryGetServerTime().now, 0.0);
}

// ---- One season after another

void SeasonPassManager::InitCurrentState() {
    const Infrastructure::ITimeCycleReadable* month =
        timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Monthly);
    if (!month || !IsUnlocked()) return;
    const DateTime endDate = month->NextResetDate();
    const DateTime now = dateTimeService_.TryGetServerTime().now;
    if (endDate <= now) return;  // the month itself begins anew in a moment, and calls again
    dateTimeService_.Limit(saveState_->endDate, endDate);
    // The device's clock was ahead, and the season isn't closed yet.
    if (IsFinishedTime() && dateTimeService_.IsSurelyAhead(saveState_->endDate)) SetState(InProgress);
    if (saveState_->endDate >= endDate) return;
    if (saveState_->currentState == None) {
        Reset(endDate);
        SetState(InProgress);
    } else if (saveState_->currentState == InProgress) {
        // A bought pass doesn't end because the phone's date is wrong.
        if (saveState_->isPremiumBought && !dateTimeService_.HasSurelyPassed(saveState_->endDate)) return;
        SetState(FinishedTime);
        analytics_.SendSeasonFinished(*saveState_, *rewardController_);
    }
}

void SeasonPassManager::ResetToProgressState() {
    const Infrastructure::ITimeCycleReadable* month =
        timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Monthly);
    if (!month || !IsFeatureEnabled() || !IsFinishedTime()) return;
    ApplyScheduledCount();  // also of levels that were won since the player last looked
    auto unclaimed = rewardController_->ForceApplyAllUnclaimedRewards();
    Reset(month->NextResetDate());
    SetState(InProgress);

    unseenRewards_.Add({.popup = std::string(Engine::ShortTypeName<SeasonPassStartEndPopup>())});
    if (unclaimed.bonusBank)
        unseenRewards_.Add({.rewards = {*unclaimed.bonusBank},
                            .popup = std::string(Engine::ShortTypeName<SeasonPassBonusBankRewardPopup>())});
    unseenRewards_.Add({.rewards = std::move(unclaimed.rewards),
                        .header = std::string(Infrastructure::LocKeys::SeasonPass::RewardPopupHeader),
                        .body = std::string(Infrastructure::LocKeys::SeasonPass::RewardPopupBody)});
}

void SeasonPassManager::Reset(DateTime endDate) {
    saveState_->Reset();
    saveState_->endDate = endDate;
    lastScheduledCount_ = 0;
    analytics_.SendAvailable(*saveState_);
    analytics_.SendLevelUps(*saveState_, *rewardController_);
    DisableSeasonPassRewards();
    OnReset.Raise();
}

void SeasonPassManager::SetState(SeasonPassStateType state) {
    if (std::exchange(saveState_->currentState, state) != state) OnStateChanged.Raise(state);
}

// ---- Points

void SeasonPassManager::ScheduleCount(int count) {
    lastScheduledCount_ = count;
    saveState_->scheduledCount += count;
    if (scoringVisualizeService_)
        scoringVisualizeService_->Schedule(Scoring::ScoringFeature::SeasonPass, count,
                                           levelFinishEvent_.winStreakMultiplier);
    analytics_.SendLevelUps(*saveState_, *rewardController_);
}

void SeasonPassManager::ApplyScheduledCount() {
    if (saveState_->scheduledCount == 0) return;
    saveState_->collectedCount += std::exchange(saveState_->scheduledCount, 0);
    saver_.SaveSoon();
}

// ---- The premium pass

bool SeasonPassManager::IsForSale(Infrastructure::PurchaseSystem::OfferId offer) const {
    return offer != Infrastructure::PurchaseSystem::OfferId::qw_season_pass_offer ||
           (IsFeatureEnabled() && IsInProgress() && !saveState_->isPremiumBought);
}

void SeasonPassManager::TakePremium() {
    if (std::exchange(saveState_->isPremiumBought, true)) {
        Engine::Log::Error("SeasonPass offer already purchased!");
        return;
    }
    analytics_.SendPremiumPurchased(*saveState_, *rewardController_);
    analytics_.SendLevelUps(*saveState_, *rewardController_);
    OnPremiumChanged.Raise();
}

// What came with it lasts as long as the season.
void SeasonPassManager::DisableSeasonPassRewards() {
    lifeController_.SetAdditionalMaxLifeCount(0);
    playerProfileController_.SetGoldProfileAvailable(false);
}

}  // namespace Features::SeasonPass
