#include "quarrow/live_events/competition/CompetitionUIController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/live_events/competition/CompetitionRewardPopupController.h"
#include "quarrow/live_events/competition/CompetitionStatePopupController.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/live_events/competition/CompetitionWidgetController.h"

namespace Features::Competition {

using Engine::Task;

CompetitionUIController::CompetitionUIController(CompetitionManager& manager,
                                                 CompetitionRewardController& rewardController,
                                                 CompetitionUIDataController& uiDataController,
                                                 CompetitionStatePopupController& statePopupController,
                                                 CompetitionRewardPopupController& rewardPopupController,
                                                 CompetitionWidgetController& widgetController,
                                                 const Engine::FrameClock& clock)
    : manager_(manager),
      rewardController_(rewardController),
      uiDataController_(uiDataController),
      statePopupController_(statePopupController),
      rewardPopupController_(rewardPopupController),
      widgetController_(widgetController),
      clock_(clock) {}

void CompetitionUIController::Initialize() {
    if (!manager_.IsFeatureEnabled()) return;
    isInit_ = true;
    uiDataController_.Initialize();
    widgetController_.Initialize();
    manager_.EnterQualificationIfStateIsNone();
    // Who has played on since the end has no need to look for the rewards.
    isFinishing_ = manager_.Is(CStateType::FinishedTime) && manager_.GetLevelFinishCountInRuntime() > 0;
    tasks_.Run(AskServerAsync());
}

void CompetitionUIController::Deinitialize() {
    if (!std::exchange(isInit_, false)) return;
    tasks_.Clear();
    widgetController_.Deinitialize();
    statePopupController_.Deinitialize();
    uiDataController_.Deinitialize();
    rewardPopupController_.CompleteCompetition();
}

void CompetitionUIController::Tick() {
    if (isInit_) widgetController_.Tick(clock_.UnscaledDelta());
}

Task<> CompetitionUIController::AskServerAsync() {
    co_await uiDataController_.CacheLeaderboardStateAsync({});
    uiDataController_.OnUiDataChanged.Raise();
    if (!isFinishing_) co_return;
    widgetController_.SetBusy(true);
    co_await ForceApplyRewardsIfHaveAny();
    widgetController_.SetBusy(false);
    isFinishing_ = false;
}

Task<> CompetitionUIController::ForceApplyRewardsIfHaveAny() {
    const auto claimed = co_await rewardController_.ClaimPlaceRewardAsync({});
    if (!claimed) co_return;
    if (claimed->place > 0) uiDataController_.serverReward = claimed;
    statePopupController_.ApplyRewardTrack();
    manager_.SetNextStateAfterFinish();
}

Task<> CompetitionUIController::ExecuteScheduledForcedAsync(Engine::CancellationToken token) {
    if (!isInit_) co_return;
    // A slow server doesn't keep the menu from what else it has to show.
    float patience = 3;
    auto isOver = [&] { return !isFinishing_ || (patience -= clock_.UnscaledDelta()) <= 0; };
    co_await Engine::Until(isOver, token);
    co_await rewardPopupController_.ShowRewardsAsync(token);
}

Task<> CompetitionUIController::ExecuteScheduledAsync(Engine::CancellationToken token) {
    if (isInit_) co_await widgetController_.ExecuteScheduledAsync(std::move(token));
}

}  // namespace Features::Competition
