// Looks now and then which colliders touch a box, and tells its listeners. Its owner says when to begin and
// ticks it:
//
//     auto& sensor = hole.Add<CollidersSensorOverlapBox>(hole, CollidersSensorOverlapBox::Settings{});
//     sensor.AddListener(*this);        // until RemoveListener
//     sensor.StartDetect();
//     ... sensor.Tick(clock.Delta());
//
// Nothing in the game uses this yet: it waits for things that must notice others around them.
#pragma once

#include <span>
#include <vector>

#include "engine/physics/PhysicsShape.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
class Collider;
}

namespace Features::Level {

class ICollidersSensorListener {
public:
    virtual ~ICollidersSensorListener() = default;
    // What touches the box now, valid during the call.
    virtual void OnCollidersUpdated(std::span<Engine::Collider* const> colliders) = 0;
};

class CollidersSensorOverlapBox final : public Engine::Component {
public:
    struct Settings {
        size_t bufferCapacity = 64;  // more are not told of
        bool scanEveryFrame = false;
        float scanPeriod = 0.35f;  // seconds
        Engine::Vec3 size{1};
        Engine::QueryFilter filter;
    };

    // The box lies round `centerPoint`, along the world's axes.
    CollidersSensorOverlapBox(Engine::SceneObject& centerPoint, const Settings& settings);

    void StartDetect();
    void StopDetect();
    void Tick(float dt);

    // They are told in the order in which they came; each is on the list once.
    void AddListener(ICollidersSensorListener& listener);
    void RemoveListener(ICollidersSensorListener& listener);

    void SetScanPeriod(float value);
    void SetSize(Engine::Vec3 size) { box_ = Engine::PhysicsShape::Box(size); }

private:
    void Scan();

    Engine::Ref<Engine::SceneObject> centerPoint_;
    Settings settings_;
    Engine::PhysicsShape box_;
    bool isDetecting_ = false;
    float sinceScan_ = 0;
    std::vector<Engine::PhysicsCollider*> touching_;
    std::vector<Engine::Collider*> buffer_;
    std::vector<ICollidersSensorListener*> listeners_;
};

}  // namespace Features::Level
