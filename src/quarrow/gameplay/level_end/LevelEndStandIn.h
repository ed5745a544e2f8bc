// How a level ends as long as there are no screens for it: after a moment of joy a won one leads to the next,
// after one of regret a lost one to another try.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class SceneObject;
}
namespace Infrastructure {
class CameraService;
class ConfigProvider;
class InputService;
class MainUIProvider;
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
    // Only stores references, so everything handed in must outlive this object. No event is heard
    // before Initialize.
    LevelEndStandIn(LevelService& levelService, LevelTaskManager& taskManager, LevelTimeManager& timeManager,
                    const Infrastructure::ConfigProvider& configProvider,
                    const Infrastructure::MainUIProvider& mainUIProvider,
                    Infrastructure::CameraService& cameraService, Infrastructure::InputService& input,
                    Infrastructure::SceneLoadController& sceneLoadController,
                    Events::CollectItemEvent& collectItemEvent,
                    Events::AllTaskCompleteEvent& allTaskCompleteEvent, Events::DeathEvent& deathEvent,
                    Events::LevelFinishEvent& levelFinishEvent);

    void Initialize() override;
    void Deinitialize() override;

private:
    void OnWon();
    void OnDead();
    // Called by both ends before their banner appears; nothing in this class turns the input on
    // again.
    void CalmDown();
    // Uses members again after its wait, so it must not outlast this object. The wait is JoyTime
    // after a win and RegretTime after a loss.
    Engine::Task<> LeaveAsync(float seconds);
    std::vector<std::string> TaskPictures() const;

    LevelService& levelService_;
    LevelTaskManager& taskManager_;
    LevelTimeManager& timeManager_;
    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::MainUIProvider& mainUIProvider_;
    Infrastructure::CameraService& cameraService_;
    Infrastructure::InputService& input_;
    Infrastructure::SceneLoadController& sceneLoadController_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::AllTaskCompleteEvent& allTaskCompleteEvent_;
    Events::DeathEvent& deathEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;

    // Set by the first end that is accepted, and guards against a second banner, finish event and
    // scene load.
    bool isOver_ = false;
    // Empty until an end is shown, so Deinitialize tests it: a level may be left before it is won
    // or lost.
    Engine::Ref<Engine::SceneObject> banner_;
    // The handlers capture `this`, so they must be gone before the object is.
    Engine::Subscriptions subscriptions_;
    // Declared last and therefore destroyed first, while the references that LeaveAsync uses are
    // still there.
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
