#include "quarrow/gameplay/hole/ItemCollectTrigger.h"

#include "engine/physics/GroundOpening.h"
#include "quarrow/gameplay/hole/LayerChanger.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

ItemCollectTrigger::ItemCollectTrigger(Engine::GroundOpening& opening,
                                       Events::CollectItemEvent& collectItemEvent) {
    eating_ = opening.Collector().OnEnter.Subscribe([&collectItemEvent](Engine::PhysicsCollider& collider) {
        // The first bite of a thing switches all its colliders off; the others may be told of in the same
        // step.
        CollectableItem* item = collider.IsEnabled() ? ItemOf(collider) : nullptr;
        if (item) collectItemEvent.Execute(item);
    });
}

}  // namespace Features::Level
