#include "quarrow/live_events/competition/CompetitionRewardController.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/competition/TextKeys.h"

namespace Features::Competition {

using namespace Infrastructure;
using RewardTrack::RewardTrackStepData;

CompetitionRewardController::CompetitionRewardController(
    const ConfigProvider& configProvider, const Economy::RewardVisualDataService& rewardVisualDataService,
    Economy::RewardApplyController& rewardApplyController, Economy::UnseenRewards& unseenRewards,
    ProgressSaver& saver, CompetitionManager& manager)
    : config_(configProvider.Get<CompetitionConfig>()),
      rewardVisualDataService_(rewardVisualDataService),
      rewardApplyController_(rewardApplyController),
      unseenRewards_(unseenRewards),
      saver_(saver),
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
    Economy::UnseenReward paid{.header = std::string(LocKeys::Competition::StageRewardPopupHeader)};
    for (const RewardTrackStepData& step : steps) {
        if (!step.CanGiveReward()) continue;
        const CompetitionRewardTrackData& row = config_.RewardTracks()[static_cast<size_t>(step.configIdx)];
        state.givenRewardIdx = step.configIdx;
        const auto reward = Economy::RewardUtils::ConvertFromJson(row.rewardJson);
        if (!reward) continue;
        rewardApplyController_.ApplyComplexReward(*reward,
                                                  CompetitionAnalyticsReasons::RewardTrackGiveReason);
        manager_.Analytics().SendCompetitionRewardClaimed(state, *reward, row.stepNumber);
        paid.rewards.push_back(*reward);
    }
    unseenRewards_.Add(std::move(paid));
    return steps;
}

// ---- The end

Engine::Task<RaceResult> CompetitionRewardController::FinishRaceAsync(Engine::CancellationToken token) {
    Engine::Completion<RaceResult> answer;
    tasks_.Run(FinishAsync(answer));
    co_return co_await answer.Wait(token);
}

Engine::Task<> CompetitionRewardController::FinishAsync(Engine::Completion<RaceResult> answer) {
    try {
        answer.SetResult(co_await ClaimAndPayAsync());
    } catch (...) {
        answer.SetError(std::current_exception());
    }
}

Engine::Task<RaceResult> CompetitionRewardController::ClaimAndPayAsync() {
    using enum FinishObstacle;
    const PlaceLetter& letter = manager_.State().letter;
    FinishObstacle obstacle = letter.HasValue() ? None : co_await NoteLetterAsync();
    if (obstacle == None && letter.HasValue() && !letter.isPaid) obstacle = co_await ClaimLetterAsync();
    if (obstacle != None) co_return RaceResult{.obstacle = obstacle};
    RaceResult result{.place = letter.place,
                      .placeReward = rewardVisualDataService_.GetContainerData(letter.reward),
                      .steps = ApplyProgress()};
    PayPlace();
    co_return result;
}

Engine::Task<FinishObstacle> CompetitionRewardController::NoteLetterAsync() {
    using enum FinishObstacle;
    const PrizeAnswer answer = co_await manager_.GetRewardAsync({});
    if (!answer.isKnown) co_return NoConnection;
    // Without a letter the race is over for a player without a place, but not while it could still come.
    if (!answer.reward) co_return answer.canStillCome ? PlacesNotSettled : None;
    const auto reward = manager_.RewardOf(*answer.reward);
    if (reward) {
        manager_.SendServerRewardAvailableAnalytics(*reward);
    } else {
        Engine::Log::Warning(
            "[Competition] Place {} has no reward in CompetitionConfig; nothing is paid for it.",
            answer.reward->place);
    }
    manager_.State().letter = {answer.reward->letterId, answer.reward->place,
                               reward.value_or(Economy::ComplexReward())};
    co_return None;
}

Engine::Task<FinishObstacle> CompetitionRewardController::ClaimLetterAsync() {
    PlaceLetter& letter = manager_.State().letter;
    // The server gives a letter away once: it must be on the disk by then, in case the game ends.
    if (!saver_.Save()) co_return FinishObstacle::FullDisk;
    const Social::LetterClaim answer = co_await manager_.ClaimReceivedRewardAsync(letter.id, {});
    if (answer == Social::LetterClaim::Refused) {
        Engine::Log::Error(
            "[Competition] The game server has no letter {} any more; nothing is paid for place {}.",
            letter.id, letter.place);
        letter.reward = {};
    }
    co_return answer == Social::LetterClaim::Unanswered ? FinishObstacle::NoConnection : FinishObstacle::None;
}

void CompetitionRewardController::PayPlace() {
    PlaceLetter& letter = manager_.State().letter;
    if (!letter.HasValue() || std::exchange(letter.isPaid, true)) return;
    if (rewardVisualDataService_.GetAllItems({letter.reward}).empty()) return;
    rewardApplyController_.ApplyComplexReward(letter.reward,
                                              CompetitionAnalyticsReasons::LeaderboardRewardGiveReason);
    manager_.Analytics().SendCompetitionRewardClaimed(manager_.State(), letter.reward);
    unseenRewards_.Add(
        {.rewards = {letter.reward}, .header = std::string(LocKeys::Competition::ServerRewardPopupHeader)});
}

}  // namespace Features::Competition
