#include "engine/physics/Collider.h"

#include "engine/base/Log.h"
#include "engine/physics/PhysicsScene.h"
#include "engine/physics/RigidBody.h"

namespace Engine {

Collider::~Collider() {
    Detach();
}

void Collider::Detach() {
    subscriptions_.Clear();
    if (solid_) solid_->Body().RemoveCollider(*solid_);
    scenery_.reset();
}

void Collider::Attach() {
    Detach();
    PhysicsScene& physics = PhysicsScene::Of(Object());
    physics_ = &physics;
    attachedBody_ = Object().FindAbove<RigidBody>();

    ColliderSettings settings = settings_;
    PhysicsBody* body = nullptr;
    if (attachedBody_) {
        body = &attachedBody_->Body();
        const SceneObject& top = attachedBody_->Object();
        for (const Transform* place = &GetTransform(); &place->Object() != &top; place = place->Parent()) {
            settings.position =
                place->LocalPosition() + place->LocalRotation() * (place->LocalScale() * settings.position);
            settings.rotation = place->LocalRotation() * settings.rotation;
            settings.scale *= place->LocalScale();
        }
    } else {
        const Transform& place = GetTransform();
        scenery_ = std::make_unique<PhysicsBody>(physics.bodies_, BodySettings{.kind = BodyKind::Static,
                                                                               .position = place.Position(),
                                                                               .rotation = place.Rotation(),
                                                                               .scale = place.Scale(),
                                                                               .layer = Object().Layer(),
                                                                               .surface = surface_});
        body = scenery_.get();
    }
    settings.isEnabled = IsActiveAndEnabled();
    settings.owner = this;
    solid_ = &body->AddCollider(settings);
    if (IsTrigger()) {
        subscriptions_ += solid_->OnEnter.Subscribe(
            [this](PhysicsCollider& other) { Tell(other, &TriggerListener::OnTriggerEnter); });
        subscriptions_ += solid_->OnExit.Subscribe(
            [this](PhysicsCollider& other) { Tell(other, &TriggerListener::OnTriggerExit); });
    } else if (body->Layer() != Object().Layer()) {
        bool wasAsleep = body->IsAsleep();
        body->SetLayer(Object().Layer());
        if (wasAsleep) body->Sleep();
    }
}

PhysicsCollider& Collider::Solid() {
    if (!solid_) Attach();
    return *solid_;
}

void Collider::Tell(PhysicsCollider& other, void (TriggerListener::*what)(Collider&)) {
    Collider* collider = Of(other);
    if (!collider) return;
    for (size_t i = 0; i < Object().Components().size(); ++i) {
        Component* component = Object().Components()[i];
        auto* listener = dynamic_cast<TriggerListener*>(component);
        if (!listener || !component->IsActiveAndEnabled()) continue;
        try {
            (listener->*what)(*collider);
        } catch (...) {
            Log::Exception(fmt::format("[PHYSICS] '{}' failed over '{}' in its trigger", Object().Path(),
                                       collider->Object().Path()),
                           std::current_exception());
        }
    }
}

RigidBody* Collider::AttachedBody() {
    Solid();
    return attachedBody_.Get();
}

void Collider::SetSurface(const Surface& surface) {
    surface_ = surface;
    Solid().Body().SetSurface(surface);
}

void Collider::SetShape(const PhysicsShape& shape, Vec3 center) {
    settings_.shape = shape;
    settings_.position = center;
    if (solid_) Attach();
}

Bounds Collider::WorldBounds() {
    PhysicsCollider& solid = Solid();
    physics_->FollowObjects();
    return solid.WorldBounds();
}

Vec3 Collider::ClosestPoint(Vec3 point) {
    PhysicsCollider& solid = Solid();
    physics_->FollowObjects();
    return solid.ClosestPoint(point);
}

void Collider::OnEnabled() {
    Solid().SetEnabled(true);
}

void Collider::OnDisabled() {
    if (solid_) solid_->SetEnabled(false);
}

void Collider::OnMoved() {
    if (!scenery_ || isNoted_ || !physics_) return;
    isNoted_ = true;
    physics_->movedColliders_.push_back(this);
}

void Collider::FollowObject() {
    isNoted_ = false;
    if (!scenery_) return;
    const Transform& place = GetTransform();
    scenery_->SetPose(place.Position(), place.Rotation());
    scenery_->SetScale(place.Scale());
}

void Collider::OnLayerChanged() {
    if (solid_ && !IsTrigger()) solid_->Body().SetLayer(Object().Layer());
}

}  // namespace Engine
