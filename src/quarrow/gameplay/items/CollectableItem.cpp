#include "quarrow/gameplay/items/CollectableItem.h"

#include "engine/base/Curve.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ModelRenderer.h"
#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;
using Infrastructure::BroTween::ScaleByCurve;

CollectableItem::CollectableItem(ItemGroup group, Vec3 center, std::vector<Collider*> colliders,
                                 RigidBody& body, ModelRenderer& renderer)
    : group_(group), center_(center), colliders_(std::move(colliders)), rb_(body), renderer_(renderer) {}

void CollectableItem::Construct(CollectableType type, Vec3 position, Quat rotation, Vec3 scale) {
    orderNumber_ = CollectableId::GetNext();
    collectableType_ = type;
    defaultScale_ = scale;
    GetTransform().SetLocalScale(scale);
    GetTransform().SetPose(position, rotation);
    rb_->SetMass(scale.x * scale.x);
}

const std::string& CollectableItem::ObjectId() const {
    static const std::string None;
    return None;
}

void CollectableItem::SetObjectActive(bool value) {
    if (Object().ActiveSelf() != value) Object().SetActive(value);
}

void CollectableItem::OnDisabled() {
    isActive_ = false;
    KillScaleAnimation();
}

void CollectableItem::MarkAsCollected() {
    isCollected_ = true;
    KillScaleAnimation();
}

void CollectableItem::SetCollidersActive(bool value) {
    for (Collider* collider : colliders_) collider->SetEnabled(value);
}

void CollectableItem::SetPhysicMaterial(const Surface& material) {
    for (Collider* collider : colliders_) collider->SetSurface(material);
}

void CollectableItem::SetCollidersLayer(int layer) {
    for (Collider* collider : colliders_) collider->Object().SetLayer(layer);
}

void CollectableItem::SetCollidersLayerToDefault() {
    SetCollidersLayer(LayerConstants::DefaultLayer);
}
void CollectableItem::SetCollidersLayerToNonCollab() {
    SetCollidersLayer(LayerConstants::NoCollabPhysLayer);
}

void CollectableItem::PhysicsFree() {
    rb_->SetKind(BodyKind::Dynamic);
    rb_->SetUseGravity(true);
    rb_->WakeUp();
}

void CollectableItem::PhysicsWakeUp() {
    PhysicsFree();
    rb_->SetVelocity({0, 0, 0});
    rb_->SetAngularVelocity({0, 0, 0});
}

void CollectableItem::RigidbodyWakeUpIfSleeping() {
    if (rb_->IsAsleep()) rb_->WakeUp();
}

void CollectableItem::PhysicsSetSleep() {
    rb_->SetKind(BodyKind::Kinematic);
    rb_->SetUseGravity(false);
    rb_->Sleep();
}

bool CollectableItem::IsSleeping() const {
    return rb_->IsAsleep();
}
void CollectableItem::SetVelocity(Vec3 value) {
    rb_->SetVelocity(value);
}

void CollectableItem::SetPositionAndRotation(Vec3 position, Quat rotation) {
    rb_->SetPose(position, rotation);
    GetTransform().SetPose(position, rotation);
}

void CollectableItem::ResetScaleToDefault() {
    GetTransform().SetLocalScale(defaultScale_);
}

void CollectableItem::PlayScaleAnimation(const Curve& curve, float duration, bool isPlayBackwards) {
    if (scaleTween_.TryRewind()) {
        scaleTween_.SetPlayBackwards(isPlayBackwards);
        scaleTween_.Play();
        return;
    }
    KillScaleAnimation();
    scaleTween_ =
        ScaleByCurve(GetTransform(), defaultScale_, duration, curve).SetPlayBackwards(isPlayBackwards).Play();
}

void CollectableItem::KillScaleAnimation() {
    scaleTween_.Kill();
}

LevelConfiguration::CollectableData CollectableItem::GetData() const {
    return {collectableType_, GetTransform().Position(), GetTransform().Rotation(), {}};
}

LevelConfiguration::CollectableData CollectableItem::GetDataExtended() const {
    LevelConfiguration::CollectableData data = GetData();
    data.scale = GetTransform().LocalScale();
    return data;
}

}  // namespace Features::Level
