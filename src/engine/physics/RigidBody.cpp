#include "engine/physics/RigidBody.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsScene.h"

namespace Engine {

PhysicsBody& RigidBody::Body() {
    if (!body_) {
        const Transform& place = GetTransform();
        settings_.position = shownPosition_ = place.Position();
        settings_.rotation = shownRotation_ = place.Rotation();
        settings_.scale = place.Scale();
        settings_.layer = Object().Layer();
        settings_.owner = this;
        physics_ = &PhysicsScene::Of(Object());
        body_ = std::make_unique<PhysicsBody>(physics_->bodies_, settings_);
        body_->SetActive(IsActiveAndEnabled());
    }
    return *body_;
}

void RigidBody::OnCreated() {
    Body();
    // Colliders that came first took themselves for scenery.
    for (Collider* collider : Object().FindAllBelow<Collider>(true)) {
        if (collider->solid_ && collider->Object().FindAbove<RigidBody>() == this) collider->Attach();
    }
}

void RigidBody::OnEnabled() {
    Body().SetActive(true);
}

void RigidBody::OnDisabled() {
    Body().SetActive(false);
}

void RigidBody::OnMoved() {
    if (isNoted_ || !physics_ || physics_->isCarrying_) return;
    isNoted_ = true;
    physics_->movedBodies_.push_back(this);
}

void RigidBody::FollowObject() {
    isNoted_ = false;
    const Transform& place = GetTransform();
    Vec3 position = place.Position();
    Quat rotation = place.Rotation();
    body_->SetScale(place.Scale());
    // Merely scaled things keep moving as they did.
    if (position == shownPosition_ && rotation == shownRotation_) return;
    shownPosition_ = position;
    shownRotation_ = rotation;
    body_->SetPose(position, rotation);
}

void RigidBody::CarryObject(Vec3 position, const Quat& rotation) {
    Transform& place = GetTransform();
    // Where other code has put the object since, it stays: the next step takes the body there.
    if (isNoted_ && (place.Position() != shownPosition_ || place.Rotation() != shownRotation_)) return;
    place.SetPose(position, rotation);
    // Read back, so that it tells of the next change.
    shownPosition_ = place.Position();
    shownRotation_ = place.Rotation();
}

}  // namespace Engine
