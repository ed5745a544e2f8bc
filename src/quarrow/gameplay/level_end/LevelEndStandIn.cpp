#include "quarrow/gameplay/level_end/LevelEndStandIn.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/device/InputService.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"

namespace Features::Level {

LevelEndStandIn::LevelEndStandIn(LevelService& levelService, LevelTaskManager& taskManager,
                                 LevelTimeManager& timeManager, Infrastructure::InputService& input,
                                 Infrastructure::SceneLoadController& sceneLoadController,
                                 Events::CollectItemEvent& collectItemEvent,
                                 Events::AllTaskCompleteEvent& allTaskCompleteEvent,
                                 Events::DeathEvent& deathEvent, Events::LevelFinishEvent& levelFinishEvent)
    : levelService_(levelService),
      taskManager_(taskManager),
      timeManager_(timeManager),
      input_(input),
      sceneLoadController_(sceneLoadController),
      collectItemEvent_(collectItemEvent),
      allTaskCompleteEvent_(allTaskCompleteEvent),
      deathEvent_(deathEvent),
      levelFinishEvent_(levelFinishEvent) {}

void LevelEndStandIn::Initialize() {
    subscriptions_ += allTaskCompleteEvent_.Subscribe([this] { OnWon(); });
    subscriptions_ += deathEvent_.Subscribe([this] { OnDead(); });
    subscriptions_ += collectItemEvent_.Subscribe([this](const CollectableItem* item) {
        if (item->Group() == ItemGroup::Damage) input_.DisableInput();
    });
}

void LevelEndStandIn::Deinitialize() {
    subscriptions_.Clear();
}

void LevelEndStandIn::OnWon() {
    if (std::exchange(isOver_, true)) return;
    const LevelData& level = levelService_.GetCurrentLevelData();
    int losses = levelService_.CurrentLevelLoseCount();
    timeManager_.StopTimer(false);
    levelService_.ScheduleIncrement();
    levelFinishEvent_.ExecuteWithWin(levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(), 0,
                                     0, 0, 0, level.difficulty, losses);
    tasks_.Run(LeaveAsync());
}

void LevelEndStandIn::OnDead() {
    if (taskManager_.IsCompleted() || std::exchange(isOver_, true)) return;
    const LevelData& level = levelService_.GetCurrentLevelData();
    int losses = levelService_.CurrentLevelLoseCount();
    input_.DisableInput();
    levelFinishEvent_.ExecuteWithFail(levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(),
                                      deathEvent_.reason, level.difficulty, losses);
    tasks_.Run(LeaveAsync());
}

Engine::Task<> LevelEndStandIn::LeaveAsync() {
    co_await Engine::UnscaledSeconds(Pause);
    co_await levelService_.ApplyScheduledAsync({});
    sceneLoadController_.LoadNextScene();
}

}  // namespace Features::Level
