/*
 * Carries poses both ways between scene objects and their bodies. Step hands the moves made by
 * code to the bodies, simulates, writes the new poses back to the objects and only then tells the
 * triggers. Update runs between steps and places the objects of the same moved bodies by the
 * clock's step fraction.
 */
#include "engine/physics/PhysicsScene.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"

namespace Engine {

PhysicsScene& PhysicsScene::Of(const SceneObject& object) {
    for (SceneObject* root : object.GetWorld().Roots()) {
        if (auto* physics = root->Find<PhysicsScene>()) return *physics;
    }
    throw std::logic_error(
        "'" + object.Path() +
        "' has a collider or a body, but its world has no PhysicsScene; add one to a root object");
}

void PhysicsScene::FollowObjects() {
    for (size_t i = 0; i < movedBodies_.size(); ++i) {
        if (RigidBody* body = movedBodies_[i].Get()) body->FollowObject();
    }
    for (size_t i = 0; i < movedColliders_.size(); ++i) {
        if (Collider* collider = movedColliders_[i].Get()) collider->FollowObject();
    }
    movedBodies_.clear();
    movedColliders_.clear();
}

void PhysicsScene::Step(float seconds) {
    FollowObjects();
    bodies_.Simulate(seconds);
    // Marks that the poses set from here on come from the bodies, so that they can be told from
    // moves made by code.
    isCarrying_ = true;
    for (PhysicsBody* body : bodies_.MovedBodies()) {
        if (RigidBody* component = RigidBody::Of(*body))
            component->CarryObject(body->Position(), body->Rotation());
    }
    isCarrying_ = false;
    // Comes after the objects were carried, so that listeners find them at their new poses.
    bodies_.TellTriggers();
}

void PhysicsScene::Update() {
    float share = GetWorld().Clock().StepFraction();
    isCarrying_ = true;
    for (PhysicsBody* body : bodies_.MovedBodies()) {
        RigidBody* component = RigidBody::Of(*body);
        if (component)
            component->CarryObject(body->PositionBetweenSteps(share), body->RotationBetweenSteps(share));
    }
    isCarrying_ = false;
}

}  // namespace Engine
