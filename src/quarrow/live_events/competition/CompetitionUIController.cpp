#include "quarrow/live_events/competition/CompetitionUIController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/live_events/competition/CompetitionRewardController.h"
#include "quarrow/live_events/competition/CompetitionStatePopupController.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/live_events/competition/CompetitionWidgetController.h"

namespace Features::Competition {

using Engine::Task;

CompetitionUIController::CompetitionUIController(CompetitionManager& manager,
                                                 CompetitionRewardController& rewardController,
                                                 CompetitionUIDataController& uiDataController,
                                                 CompetitionStatePopupController& statePopupController,
                                                 CompetitionWidgetController& widgetController,
                                                 const Engine::FrameClock& clock)
    : manager_(manager),
      rewardController_(rewardController),
      uiDataController_(uiDataController),
      statePopupController_(statePopupController),
      widgetController_(widgetController),
      clock_(clock) {}

void CompetitionUIController::Initialize() {
    if (!manager_.IsFeatureEnabled()) return;
    isInit_ = true;
    uiDataController_.Initialize();
    widgetController_.Initialize();
    manager_.EnterQualificationIfStateIsNone();
    // A player who has played on since the end need not look for the rewards. Nor need one whose game ended
    // while they were on their way.
    isFinishing_ = manager_.Is(CStateType::FinishedTime) &&
                   (manager_.GetLevelFinishCountInRuntime() > 0 || manager_.State().letter.HasValue());
    tasks_.Run(AskServerAsync());
}

void CompetitionUIController::Deinitialize() {
    if (!std::exchange(isInit_, false)) return;
    tasks_.Clear();
    widgetController_.Deinitialize();
    statePopupController_.Deinitialize();
    uiDataController_.Deinitialize();
}

bool CompetitionUIController::IsBusy() const {
    return widgetController_.IsBusy();
}

Task<> CompetitionUIController::AskServerAsync() {
    co_await uiDataController_.CacheLeaderboardStateAsync({});
    uiDataController_.OnUiDataChanged.Raise();
    if (!isFinishing_) co_return;
    widgetController_.SetBusy(true);
    const RaceResult result = co_await rewardController_.FinishRaceAsync({});
    if (result.obstacle == FinishObstacle::None) manager_.SetNextStateAfterFinish();
    widgetController_.SetBusy(false);
    isFinishing_ = false;
}

Task<> CompetitionUIController::ExecuteScheduledForcedAsync(Engine::CancellationToken token) {
    // A slow server doesn't keep the menu from what else it has to show: its rewards are shown when they
    // come.
    float patience = 3;
    auto isOver = [&] { return !IsForceActionsScheduled() || (patience -= clock_.UnscaledDelta()) <= 0; };
    co_await Engine::Until(isOver, token);
}

Task<> CompetitionUIController::ExecuteScheduledAsync(Engine::CancellationToken token) {
    if (isInit_) co_await widgetController_.ExecuteScheduledAsync(std::move(token));
}

}  // namespace Features::Competition
