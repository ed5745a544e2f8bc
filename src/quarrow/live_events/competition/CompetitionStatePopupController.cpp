#include "quarrow/live_events/competition/CompetitionStatePopupController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionLeaderboard.h"
#include "quarrow/live_events/competition/CompetitionMultiplierView.h"
#include "quarrow/live_events/competition/CompetitionRewardPopupController.h"
#include "quarrow/live_events/competition/CompetitionRewardTrackProgress.h"
#include "quarrow/live_events/competition/CompetitionStatePopup.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Competition {

using Engine::CancellationToken;
using Engine::Ref;
using Engine::Task;
using RewardTrack::RewardTrackStepData;

CompetitionStatePopupController::CompetitionStatePopupController(
    const Infrastructure::ConfigProvider& configProvider, CompetitionManager& manager,
    CompetitionRewardController& rewardController, CompetitionUIDataController& uiDataController,
    CompetitionRewardPopupController& rewardPopupController, Infrastructure::PopupService& popupService,
    Social::LeaderboardRecordsActualizer& recordsActualizer)
    : config_(configProvider.Get<CompetitionConfig>()),
      manager_(manager),
      rewardController_(rewardController),
      uiDataController_(uiDataController),
      rewardPopupController_(rewardPopupController),
      popupService_(popupService),
      recordsActualizer_(recordsActualizer) {}

// ---- While it runs

Task<> CompetitionStatePopupController::OpenStatePopupAsync(CancellationToken token) {
    co_await uiDataController_.CacheLeaderboardStateAsync(token);
    auto popup = co_await popupService_.GetAsync<CompetitionStatePopup>(token);
    const MultiplierStateDto multiplier = manager_.GetMultiplierState();
    popup->Multipliers().SetCursorInstant(multiplier.multiplierPrevIdx);
    popup->RewardTrackProgress().Refresh();
    auto steps = ApplyRewardTrack();

    // The list as the player last saw it.
    const LeaderBoardStateDto board = uiDataController_.LeaderBoardState();
    const bool hasClimbed = board.actualIdx < board.prevSavedIdx;
    std::vector<Social::LeaderboardRecord> before = board.records;
    if (hasClimbed)
        std::rotate(before.begin() + board.actualIdx, before.begin() + board.actualIdx + 1,
                    before.begin() + board.prevSavedIdx + 1);
    popup->Leaderboard().Show(std::move(before), board.prevSavedIdx, hasClimbed ? board.prevSavedIdx : 0);
    popup->Initialize();
    co_await popup->OpenAsync(token);
    tasks_.Run(PlayRewardTrackAsync(popup, std::move(steps)));
    if (!popup->IsOpened()) co_return;  // closed before it was open

    uiDataController_.ResetNotifier();
    if (multiplier.IsMultiplierChanged()) {
        popup->Multipliers().SetCursorAnimated(multiplier.multiplierCurIdx);
        manager_.ActualizeWinCountPrevStep();
    }
    popup->Leaderboard().PlayScrollAnimation(board.records, board.actualIdx);
    uiDataController_.ActualizeLeaderboardPosition();
}

std::vector<RewardTrackStepData> CompetitionStatePopupController::ApplyRewardTrack() {
    std::vector<RewardTrackStepData> steps = rewardController_.ApplyProgress();
    for (const RewardTrackStepData& step : steps) {
        if (step.CanGiveReward())
            uiDataController_.appliedRewardTrackVisual.push_back(
                rewardController_.StepReward(step.configIdx));
    }
    return steps;
}

Task<> CompetitionStatePopupController::PlayRewardTrackAsync(Ref<CompetitionStatePopup> popup,
                                                             std::vector<RewardTrackStepData> steps) {
    {
        const Task<> show = popup->RewardTrackProgress().PlayAsync(std::move(steps), {});
        co_await Engine::Until([&popup] { return !popup || !popup->IsOpened(); });
    }
    co_await rewardPopupController_.ShowRewardsAsync({});
}

// ---- When it is over

Task<bool> CompetitionStatePopupController::OpenFinishStatePopupAsync(CancellationToken token) {
    co_await uiDataController_.CacheLeaderboardStateAsync(token);
    const auto claimed = co_await rewardController_.ClaimPlaceRewardAsync(token);
    if (!claimed) co_return false;
    const bool hasReward = claimed->place > 0;
    if (hasReward) uiDataController_.serverReward = claimed;

    auto popup = co_await popupService_.GetAsync<CompetitionFinishPopup>(token);
    std::vector<Social::LeaderboardRecord> records = uiDataController_.LeaderBoardState().records;
    const int player =
        recordsActualizer_.Actualize(records, {.shownPlaces = config_.Feature().leaderboardCount,
                                               .count = static_cast<int>(config_.ServerRewards().size()),
                                               .playersPlace = claimed->place - 1});
    popup->Initialize();
    popup->SetRank(player + 1);
    popup->SetResultReward(hasReward ? &claimed->visual : nullptr);
    popup->RewardTrackProgress().Refresh();
    auto steps = ApplyRewardTrack();
    uiDataController_.isFinishLogicCompleted = true;
    popup->Leaderboard().Show(std::move(records), player, player);
    co_await popup->OpenAsync(token);
    tasks_.Run(PlayRewardTrackAsync(popup, std::move(steps)));
    co_return true;
}

}  // namespace Features::Competition
