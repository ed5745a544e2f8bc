// The solid or listening form of a scene object. It belongs to the nearest RigidBody on the object or above
// it; without one it is scenery, which stays where its object is.
//
// A trigger lets everything through and tells the components on its own object that are TriggerListeners. It
// sees bodies on every layer, asleep and kinematic ones too, but no scenery.
#pragma once

#include <span>

#include "engine/physics/PhysicsBody.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Collider;
class PhysicsScene;
class RigidBody;

// Called after the physics step, once for each collider of a body.
class TriggerListener {
public:
    virtual ~TriggerListener() = default;
    virtual void OnTriggerEnter(Collider& other) = 0;
    virtual void OnTriggerExit(Collider& other) { (void)other; }
};

class Collider : public Component {
public:
    ~Collider() override;

    // The nearest RigidBody, or null for scenery.
    RigidBody* AttachedBody();
    static Collider* Of(const PhysicsCollider& collider) { return static_cast<Collider*>(collider.Owner()); }

    bool IsTrigger() const { return settings_.isTrigger; }
    // Of the whole body that the collider belongs to.
    void SetSurface(const Surface& surface);
    void SetShape(const PhysicsShape& shape, Vec3 center = Vec3(0));

    // Both work on inactive objects too.
    Bounds WorldBounds();
    Vec3 ClosestPoint(Vec3 point);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;
    void OnLayerChanged() override;

protected:
    Collider(const PhysicsShape& shape, Vec3 center, bool isTrigger)
        : settings_{.shape = shape, .position = center, .isTrigger = isTrigger} {}

private:
    friend class PhysicsScene;
    friend class RigidBody;
    PhysicsCollider& Solid();
    void Attach();
    void Detach();
    void FollowObject();
    void Tell(PhysicsCollider& other, void (TriggerListener::*what)(Collider&));

    ColliderSettings settings_;
    Surface surface_;
    Ref<PhysicsScene> physics_;
    Ref<RigidBody> attachedBody_;
    std::unique_ptr<PhysicsBody> scenery_;  // where there is no RigidBody
    Ref<PhysicsCollider> solid_;
    Subscriptions subscriptions_;
    bool isNoted_ = false;
};

class BoxCollider final : public Collider {
public:
    explicit BoxCollider(Vec3 size = Vec3(1), Vec3 center = Vec3(0), bool isTrigger = false)
        : Collider(PhysicsShape::Box(size), center, isTrigger) {}
};

class SphereCollider final : public Collider {
public:
    explicit SphereCollider(float radius = 0.5f, Vec3 center = Vec3(0), bool isTrigger = false)
        : Collider(PhysicsShape::Sphere(radius), center, isTrigger) {}
};

// The hull of a model's points. A shape that many objects share is made once and handed to each.
class ConvexCollider final : public Collider {
public:
    explicit ConvexCollider(const PhysicsShape& shape, bool isTrigger = false)
        : Collider(shape, Vec3(0), isTrigger) {}
    explicit ConvexCollider(std::span<const Vec3> points, bool isTrigger = false)
        : ConvexCollider(PhysicsShape::Hull(points), isTrigger) {}
};

}  // namespace Engine
