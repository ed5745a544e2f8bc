// Each bite of a listed kind sends its icon from the hole to the task list; the list counts down when it
// lands.
#pragma once

#include <map>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/items/CollectableType.h"

namespace Engine {
class FrameClock;
}
namespace Infrastructure {
class MainUIProvider;
}
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class CollectableItem;
class LevelTaskManager;
class LevelTasksHud;

class FlyingTaskIconManager final : public Infrastructure::ISystemInitializable,
                                    public Infrastructure::ISystemDeinitializable,
                                    public Infrastructure::ISystemTickable {
public:
    static constexpr float Cooldown = 0.05f;  // seconds between two icons, and between two ordinary pops

    FlyingTaskIconManager(const Infrastructure::MainUIProvider& mainUIProvider, LevelTaskManager& taskManager,
                          Events::CollectItemEvent& collectItemEvent, const Engine::FrameClock& clock);

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;

private:
    void OnItemCollected(CollectableItem& item);
    void PlaySfxForUsualItem();
    void Land(CollectableType type, int count);

    LevelTaskManager& taskManager_;
    LevelTasksHud& taskHud_;
    Events::CollectItemEvent& collectItemEvent_;
    const Engine::FrameClock& clock_;

    float soundCd_ = 0;
    Engine::Subscription collecting_;
};

}  // namespace Features::Level
