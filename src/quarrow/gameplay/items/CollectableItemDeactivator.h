// Marks every swallowed thing as eaten and switches it off: its colliders at once, the whole object when it has
// had time to fall out of sight.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class FrameClock;
}
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class CollectableItem;

class CollectableItemDeactivator final : public Infrastructure::ISystemInitializable,
                                         public Infrastructure::ISystemDeinitializable,
                                         public Infrastructure::ISystemTickable {
public:
    static constexpr float LifeTime = 1.5f;  // seconds

    CollectableItemDeactivator(const Engine::FrameClock& clock, Events::CollectItemEvent& collectItemEvent);

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;

private:
    struct TimerItem {
        float time;
        CollectableItem* item;
    };

    const Engine::FrameClock& clock_;
    Events::CollectItemEvent& collectItemEvent_;
    std::vector<TimerItem> active_;
    Engine::Subscription collecting_;
};

}  // namespace Features::Level
