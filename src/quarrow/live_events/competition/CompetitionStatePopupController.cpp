#include "quarrow/live_events/competition/CompetitionStatePopupController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionLeaderboard.h"
#include "quarrow/live_events/competition/CompetitionMultiplierView.h"
#include "quarrow/live_events/competition/CompetitionRewardController.h"
#include "quarrow/live_events/competition/CompetitionRewardTrackProgress.h"
#include "quarrow/live_events/competition/CompetitionStatePopup.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::Competition {

using Engine::CancellationToken;
using Engine::Ref;
using Engine::Task;
using RewardTrack::RewardTrackStepData;

CompetitionStatePopupController::CompetitionStatePopupController(
    const Infrastructure::ConfigProvider& configProvider, CompetitionManager& manager,
    CompetitionRewardController& rewardController, CompetitionUIDataController& uiDataController,
    Economy::UnseenRewards& unseenRewards, Infrastructure::PopupService& popupService,
    Social::LeaderboardRecordsActualizer& recordsActualizer)
    : config_(configProvider.Get<CompetitionConfig>()),
      manager_(manager),
      rewardController_(rewardController),
      uiDataController_(uiDataController),
      unseenRewards_(unseenRewards),
      popupService_(popupService),
      recordsActualizer_(recordsActualizer) {}

// ---- While it runs

Task<> CompetitionStatePopupController::OpenStatePopupAsync(CancellationToken token) {
    uiDataController_.CacheLeaderboardState();
    auto popup = co_await popupService_.GetAsync<CompetitionStatePopup>(token);
    const MultiplierStateDto multiplier = manager_.GetMultiplierState();
    popup->Multipliers().SetCursorInstant(multiplier.multiplierPrevIdx);
    popup->RewardTrackProgress().Refresh();
    auto steps = rewardController_.ApplyProgress();

    // The list as the player last saw it.
    const LeaderBoardStateDto board = uiDataController_.LeaderBoardState();
    const bool hasClimbed = board.actualIdx < board.prevSavedIdx;
    std::vector<Social::LeaderboardRecord> before = board.records;
    if (hasClimbed)
        std::rotate(before.begin() + board.actualIdx, before.begin() + board.actualIdx + 1,
                    before.begin() + board.prevSavedIdx + 1);
    popup->Leaderboard().Show(std::move(before), board.prevSavedIdx, hasClimbed ? board.prevSavedIdx : 0,
                              board.isPlayerListed);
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

Task<> CompetitionStatePopupController::PlayRewardTrackAsync(Ref<CompetitionStatePopup> popup,
                                                             std::vector<RewardTrackStepData> steps) {
    const Task<> show = popup->RewardTrackProgress().PlayAsync(std::move(steps), {});
    co_await Infrastructure::UntilClosed(popup);
}

// ---- When it is over

Task<> CompetitionStatePopupController::OpenFinishStatePopupAsync(RaceResult result,
                                                                  CancellationToken token) {
    uiDataController_.CacheLeaderboardState();
    const bool hasReward = !result.placeReward.GetAllItems().empty();

    auto popup = co_await popupService_.GetAsync<CompetitionFinishPopup>(token);
    std::vector<Social::LeaderboardRecord> records = uiDataController_.LeaderBoardState().records;
    const int player =
        recordsActualizer_.Actualize(records, {.shownPlaces = config_.Feature().leaderboardCount,
                                               .count = static_cast<int>(config_.ServerRewards().size()),
                                               .playersPlace = result.place - 1});
    popup->Initialize();
    popup->SetRank(player + 1);
    popup->SetResultReward(hasReward ? &result.placeReward : nullptr);
    popup->RewardTrackProgress().Refresh(result.steps);
    popup->Leaderboard().Show(std::move(records), player, player);
    isEndShown_ = true;
    co_await popup->OpenAsync(token);
    tasks_.Run(LeaveRaceAsync(PlayRewardTrackAsync(popup, std::move(result.steps))));
}

Task<> CompetitionStatePopupController::LeaveRaceAsync(Task<> lastLook) {
    co_await lastLook;
    co_await unseenRewards_.ExecuteScheduledAsync({});
    LeaveRace();
}

void CompetitionStatePopupController::LeaveRace() {
    if (std::exchange(isEndShown_, false) && manager_.Is(CStateType::FinishedTime))
        manager_.SetNextStateAfterFinish();
}

void CompetitionStatePopupController::Deinitialize() {
    tasks_.Clear();
    LeaveRace();
}

}  // namespace Features::Competition
