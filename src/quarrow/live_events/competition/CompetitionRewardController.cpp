#include "quarrow/live_events/competition/CompetitionRewardController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionManager.h"

namespace Features::Competition {

using RewardTrack::RewardTrackStepData;

CompetitionRewardController::CompetitionRewardController(
    const Infrastructure::ConfigProvider& configProvider,
    const Economy::RewardVisualDataService& rewardVisualDataService,
    Economy::RewardApplyController& rewardApplyController, CompetitionManager& manager)
    : config_(configProvider.Get<CompetitionConfig>()),
      rewardVisualDataService_(rewardVisualDataService),
      rewardApplyController_(rewardApplyController),
      manager_(manager) {}

std::optional<RewardTrackStepData> CompetitionRewardController::TryGetCurrentRewardTrackState() const {
    return manager_.GetCalculator().TryGetCurrentStep(manager_.State().collectedCount);
}

Economy::RewardItemVisualData CompetitionRewardController::StepReward(int stepIdx) const {
    const std::string& reward = config_.RewardTracks()[static_cast<size_t>(stepIdx)].rewardJson;
    return rewardVisualDataService_.GetFirstRewardVisualData(reward).value_or(
        Economy::RewardItemVisualData());
}

std::vector<RewardTrackStepData> CompetitionRewardController::ApplyProgress() {
    CompetitionState& state = manager_.State();
    std::vector<RewardTrackStepData> steps;
    manager_.GetCalculator().CalculateCollectedProgress(steps, state.collectedCount, state.scheduledCount);
    state.collectedCount += std::exchange(state.scheduledCount, 0);  // first: nothing is paid twice
    for (const RewardTrackStepData& step : steps) {
        if (!step.CanGiveReward()) continue;
        const CompetitionRewardTrackData& row = config_.RewardTracks()[static_cast<size_t>(step.configIdx)];
        state.givenRewardIdx = step.configIdx;
        const auto reward = Economy::RewardUtils::ConvertFromJson(row.rewardJson);
        if (!reward) continue;
        rewardApplyController_.ApplyComplexReward(*reward,
                                                  CompetitionAnalyticsReasons::RewardTrackGiveReason);
        manager_.Analytics().SendCompetitionRewardClaimed(state, *reward, row.stepNumber);
    }
    return steps;
}

Engine::Task<CompetitionRewardController::ClaimResult> CompetitionRewardController::ClaimPlaceRewardAsync(
    Engine::CancellationToken token) {
    Engine::Completion<ClaimResult> answer;
    tasks_.Run(ClaimAsync(answer));
    co_return co_await answer.Wait(token);
}

Engine::Task<> CompetitionRewardController::ClaimAsync(Engine::Completion<ClaimResult> answer) {
    try {
        answer.SetResult(co_await ClaimAndPayAsync());
    } catch (...) {
        answer.SetError(std::current_exception());
    }
}

Engine::Task<CompetitionRewardController::ClaimResult> CompetitionRewardController::ClaimAndPayAsync() {
    const auto answer = co_await manager_.GetRewardAsync({});
    if (!answer.isKnown) co_return std::nullopt;
    if (!answer.reward) co_return PlaceReward{};
    const Economy::ComplexReward reward = manager_.RewardOf(*answer.reward);
    manager_.SendServerRewardAvailableAnalytics(reward);
    if (!co_await manager_.ClaimReceivedRewardAsync(answer.reward->letterId, {})) co_return std::nullopt;
    rewardApplyController_.ApplyComplexReward(reward,
                                              CompetitionAnalyticsReasons::LeaderboardRewardGiveReason);
    manager_.Analytics().SendCompetitionRewardClaimed(manager_.State(), reward);
    co_return PlaceReward{answer.reward->place, rewardVisualDataService_.GetContainerData(reward)};
}

}  // namespace Features::Competition
