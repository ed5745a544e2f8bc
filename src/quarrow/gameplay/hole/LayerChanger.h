// The hole's mouth: what touches it loses the table under it and rests on the ring round the opening instead,
// until it fits and falls, or is left behind.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {
class GroundOpening;
class PhysicsCollider;
class RigidBody;
}  // namespace Engine

namespace Features::Level {

class CollectableItem;

// The thing that a body or collider belongs to; null for everything else.
CollectableItem* ItemOf(const Engine::RigidBody* body);
CollectableItem* ItemOf(const Engine::PhysicsCollider& collider);

class LayerChanger final : public Engine::Component {
public:
    explicit LayerChanger(Engine::GroundOpening& opening);

    void Deinitialize();
    void Update() override;

private:
    void OnEnter(CollectableItem& item);
    void OnExit(CollectableItem& item);

    // Nothing may come to rest in the mouth: half of the things are woken each time.
    static constexpr float CheckTime = 0.25f;
    static constexpr int Step = 2;

    std::vector<int> itemIds_;
    std::unordered_map<int, CollectableItem*> itemMap_;
    float currentTime_ = 0;
    int frameOffset_ = 0;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
