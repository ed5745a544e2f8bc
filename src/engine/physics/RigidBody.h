// Makes a scene object fall, be pushed or push. The colliders on the object and below it are its form; they
// keep their places in it. Where the object stands, its scale and its colliders' layer are the body's.
//
//     SceneObject& apple = table.AddChild("Apple");
//     apple.Add<ConvexCollider>(model.hull);
//     RigidBody& body = apple.Add<RigidBody>(BodySettings{.mass = 0.4f, .startAsleep = true});
//     body->SetVelocity({0, 3, 0});
#pragma once

#include "engine/physics/PhysicsBody.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class PhysicsScene;

class RigidBody final : public Component {
public:
    // Position, rotation, scale, layer and owner of the settings are left aside.
    explicit RigidBody(const BodySettings& settings = {}) : settings_(settings) {}

    // Speed, kind, sleep and all the rest. There from the start, on inactive objects too.
    PhysicsBody& Body();
    PhysicsBody* operator->() { return &Body(); }
    // The component that a body belongs to; null for colliders without one.
    static RigidBody* Of(const PhysicsBody& body) { return static_cast<RigidBody*>(body.Owner()); }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;

private:
    friend class PhysicsScene;
    // Object to body, where code has moved the object; and body to object.
    void FollowObject();
    void CarryObject(Vec3 position, const Quat& rotation);

    BodySettings settings_;
    Ref<PhysicsScene> physics_;
    std::unique_ptr<PhysicsBody> body_;
    // The pose that the object was last given, to tell whether other code has moved it since.
    Vec3 shownPosition_{0};
    Quat shownRotation_ = NoRotation;
    bool isNoted_ = false;
};

}  // namespace Engine
