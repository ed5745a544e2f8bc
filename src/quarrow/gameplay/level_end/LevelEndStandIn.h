// How a level ends as long as there are no screens for it: a won one leads to the next, a lost one to another
// try.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class InputService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Events {
class AllTaskCompleteEvent;
class CollectItemEvent;
class DeathEvent;
class LevelFinishEvent;
}  // namespace Features::Events

namespace Features::Level {

class LevelService;
class LevelTaskManager;
class LevelTimeManager;

class LevelEndStandIn final : public Infrastructure::ISystemInitializable,
                              public Infrastructure::ISystemDeinitializable {
public:
    static constexpr float Pause = 1.2f;  // seconds to see what has happened

    LevelEndStandIn(LevelService& levelService, LevelTaskManager& taskManager, LevelTimeManager& timeManager,
                    Infrastructure::InputService& input,
                    Infrastructure::SceneLoadController& sceneLoadController,
                    Events::CollectItemEvent& collectItemEvent,
                    Events::AllTaskCompleteEvent& allTaskCompleteEvent, Events::DeathEvent& deathEvent,
                    Events::LevelFinishEvent& levelFinishEvent);

    void Initialize() override;
    void Deinitialize() override;

private:
    void OnWon();
    void OnDead();
    Engine::Task<> LeaveAsync();

    LevelService& levelService_;
    LevelTaskManager& taskManager_;
    LevelTimeManager& timeManager_;
    Infrastructure::InputService& input_;
    Infrastructure::SceneLoadController& sceneLoadController_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::AllTaskCompleteEvent& allTaskCompleteEvent_;
    Events::DeathEvent& deathEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;

    bool isOver_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
