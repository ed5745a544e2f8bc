#include "quarrow/live_events/reward_track/RewardTrackStateController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/RowOfDay.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/wallet/Reason.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/live_events/reward_track/RewardTrackState.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"

namespace Features::RewardTrack {

using Engine::DateTime;
using Infrastructure::TimeCyclesService;
using Infrastructure::TimeCycleType;

RewardTrackStateController::RewardTrackStateController(const Infrastructure::ConfigProvider& configProvider,
                                                       const Level::LevelService& levelService,
                                                       Infrastructure::DateTimeService& dateTimeService,
                                                       TimeCyclesService& timeCyclesService,
                                                       Economy::RewardApplyController& rewardApplyController,
                                                       Infrastructure::AnalyticSender& analytics)
    : config_(configProvider.Get<RewardTrackConfig>()),
      levelService_(levelService),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService),
      rewardApplyController_(rewardApplyController),
      analytics_(analytics) {}

void RewardTrackStateController::Load(Infrastructure::Progress& progress) {
    saveState_ = &progress.gameState.rewardTrack.Open<RewardTrackState>();
}

void RewardTrackStateController::Initialize() {
    if (!IsEnabledByConfig()) return;
    InitCurrentRewardTrack();
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType cycle) {
        if (cycle == TimeCycleType::Daily) InitCurrentRewardTrack();
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { InitCurrentRewardTrack(); });
}

// ---- How it stands

bool RewardTrackStateController::IsEnabledByConfig() const {
    return config_.Feature().isEnabled;
}
int RewardTrackStateController::GetUnlockLevel() const {
    return config_.Feature().unlockLevel;
}
bool RewardTrackStateController::IsUnlocked() const {
    return levelService_.CurrentLevelNumber() >= GetUnlockLevel();
}
bool RewardTrackStateController::IsCollecting() const {
    return IsEnabledByConfig() && IsUnlocked() && !IsCurrentTrackCompleted();
}
std::optional<RewardTrackStepData> RewardTrackStateController::TryGetCurrentProgress() const {
    return steps_.TryGetCurrentStep(saveState_->collectedItemCount);
}
double RewardTrackStateController::GetTimeUntilReset() const {
    return saveState_->endDate - dateTimeService_.TryGetServerTime().now;
}
const RewardTargetData& RewardTrackStateController::GetCurrentTargetConfig() const {
    // The table may have become shorter since.
    const auto& targets = config_.Targets();
    return targets[static_cast<size_t>(std::max(saveState_->collectTargetIdx, 0)) % targets.size()];
}

// ---- One track after another

void RewardTrackStateController::InitCurrentRewardTrack() {
    const Infrastructure::ITimeCycleReadable* day =
        timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Daily);
    if (!day) return;
    const auto [track, endDate] =
        Infrastructure::FindRowOfDay(config_.TrackData(), day->NextResetDate().AddDays(-1));
    if (!track) {
        SetSteps({});
        ClearLastCollectedProgress();  // paid, and nothing is left to show it on
        OnTrackStateChanged.Raise();
        return;
    }

    SetSteps(config_.GetRewards(track->id));
    const DateTime now = dateTimeService_.TryGetServerTime().now;
    if (endDate <= now) return;  // a new day begins in a moment, and calls again
    dateTimeService_.Limit(saveState_->endDate, endDate);
    if (saveState_->endDate < endDate) BeginTrack(endDate);
}

void RewardTrackStateController::SetSteps(std::vector<RewardTrackRewardData> rewards) {
    rewards_ = std::move(rewards);
    std::vector<int> counts;
    for (const RewardTrackRewardData& step : rewards_) counts.push_back(step.collectCount);
    steps_ = RewardTrackProgressCalculator(counts);
}

void RewardTrackStateController::BeginTrack(DateTime endDate) {
    saveState_->collectTargetIdx =
        (saveState_->collectTargetIdx + 1) % static_cast<int>(config_.Targets().size());
    saveState_->collectedItemCount = 0;
    saveState_->endDate = endDate;
    ClearLastCollectedProgress();
    OnTrackStateChanged.Raise();
}

// ---- Collecting

void RewardTrackStateController::ApplyCollectedCount(Level::CollectableType itemType, int addedItemCount) {
    if (itemType != GetCurrentTargetConfig().item || addedItemCount <= 0) return;
    steps_.CalculateCollectedProgress(lastGain_.steps, saveState_->collectedItemCount, addedItemCount);
    lastGain_.itemCount = addedItemCount;
    saveState_->collectedItemCount += addedItemCount;
    for (const RewardTrackStepData& step : lastGain_.steps) {
        if (step.CanGiveReward()) GiveReward(rewards_[static_cast<size_t>(step.configIdx)], step.isLast);
    }
}

void RewardTrackStateController::GiveReward(const RewardTrackRewardData& step, bool isLast) const {
    if (auto reward = Economy::RewardUtils::ConvertFromJson(step.rewardJson))
        rewardApplyController_.ApplyComplexReward(*reward, Economy::Reason::In::RewardTrack, false);
    analytics_.SendEvent("reward_track_reward_received",
                         {.number1 = step.id, .number2 = step.stepNumber, .number3 = isLast});
    OnRewardGiven.Raise();
}

}  // namespace Features::RewardTrack
