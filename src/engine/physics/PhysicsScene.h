// The physics of the scene's objects. One stands on a top-level object of its own; RigidBody and the
// colliders find it there. The game loop calls Step for each physics step, after the components' own:
//
//     PhysicsScene& physics = world.AddRoot("Physics").Add<PhysicsScene>(layers);
//     ... physics.Step(seconds);
//
// Objects that code has moved take their bodies along; bodies that fall and are pushed take their objects
// along, and glide between two steps while frames are drawn.
#pragma once

#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Collider;
class RigidBody;

class PhysicsScene final : public Component {
public:
    explicit PhysicsScene(PhysicsWorld& bodies) : bodies_(bodies) {}

    // Throws when the object's world has no physics.
    static PhysicsScene& Of(const SceneObject& object);

    // The world below, for queries; its bodies stand where their objects do.
    PhysicsWorld& Bodies() {
        FollowObjects();
        return bodies_;
    }
    // Moves the bodies, then tells the triggers' listeners.
    void Step(float seconds);

    // Places objects between their last two poses.
    void Update() override;

private:
    friend class Collider;
    friend class RigidBody;
    void FollowObjects();

    PhysicsWorld& bodies_;
    // Moved by hand since the last step.
    std::vector<Ref<RigidBody>> movedBodies_;
    std::vector<Ref<Collider>> movedColliders_;
    bool isCarrying_ = false;
};

}  // namespace Engine
