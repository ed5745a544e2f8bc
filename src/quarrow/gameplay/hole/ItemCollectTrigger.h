// Where things are eaten: raises the event for each thing that falls this deep. All that eating means follows
// from the event.
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {
class GroundOpening;
}
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class ItemCollectTrigger final : public Engine::Component {
public:
    ItemCollectTrigger(Engine::GroundOpening& opening, Events::CollectItemEvent& collectItemEvent);

private:
    Engine::Subscription eating_;
};

}  // namespace Features::Level
