#include "quarrow/gameplay/hole/LayerChanger.h"

#include "engine/physics/Collider.h"
#include "engine/physics/GroundOpening.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "quarrow/gameplay/items/CollectableItem.h"

namespace Features::Level {

using namespace Engine;

CollectableItem* ItemOf(const RigidBody* body) {
    return body ? body->Find<CollectableItem>() : nullptr;
}
CollectableItem* ItemOf(const PhysicsCollider& collider) {
    return ItemOf(RigidBody::Of(collider.Body()));
}

LayerChanger::LayerChanger(GroundOpening& opening) {
    itemIds_.reserve(500);
    itemMap_.reserve(500);
    subscriptions_ += opening.Mouth().OnEnter.Subscribe([this](PhysicsCollider& collider) {
        if (CollectableItem* item = ItemOf(collider)) OnEnter(*item);
    });
    subscriptions_ += opening.Mouth().OnExit.Subscribe([this](PhysicsCollider& collider) {
        if (CollectableItem* item = ItemOf(collider)) OnExit(*item);
    });
}

void LayerChanger::Deinitialize() {
    itemIds_.clear();
    itemMap_.clear();
}

void LayerChanger::OnEnter(CollectableItem& item) {
    if (!itemMap_.emplace(item.OrderNumber(), &item).second) return;
    itemIds_.push_back(item.OrderNumber());
    item.PhysicsFree();
    item.SetCollidersLayerToNonCollab();
}

void LayerChanger::OnExit(CollectableItem& item) {
    if (itemMap_.erase(item.OrderNumber())) item.SetCollidersLayerToDefault();
}

void LayerChanger::Update() {
    currentTime_ -= GetWorld().Clock().Delta();
    if (currentTime_ > 0) return;
    currentTime_ = CheckTime;
    for (size_t i = ++frameOffset_ % Step; i < itemIds_.size(); i += Step) {
        auto found = itemMap_.find(itemIds_[i]);
        if (found != itemMap_.end() && !found->second->IsCollected() && found->second->IsActive()) {
            found->second->RigidbodyWakeUpIfSleeping();
            continue;
        }
        if (found != itemMap_.end()) itemMap_.erase(found);
        itemIds_[i] = itemIds_.back();
        itemIds_.pop_back();
    }
}

}  // namespace Features::Level
