#include "quarrow/gameplay/hole/CharacterView.h"

#include "engine/base/Curve.h"
#include "engine/render/RenderWorld.h"
#include "engine/scene/World.h"
#include "quarrow/gameplay/hole/ItemCollectTrigger.h"
#include "quarrow/gameplay/hole/LayerChanger.h"
#include "quarrow/gameplay/hole/LayerConstants.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

constexpr float ChangeScaleDuration = 0.45f;
const Curve ChangeScaleEase = Curve::Through({{0, 0}, {0.45f, 1.25f}, {0.72f, 0.93f}, {1, 1}});

}  // namespace

Vec3 MoveDirection(Vec2 input) {
    float length = glm::length(input);
    return length > 0.00001f ? Vec3(input.x, 0, input.y) / length : Vec3(0);
}

CharacterView::CharacterView(PhysicsWorld& physics, RenderWorld& renderWorld, Events::CollectItemEvent& collectItemEvent)
    : renderWorld_(renderWorld),
      collectItemEvent_(collectItemEvent),
      opening_(physics, {.sinkingLayer = LayerConstants::NoCollabPhysLayer, .rigLayer = LayerConstants::HoleRigLayer}) {}

CharacterView::~CharacterView() { renderWorld_.opening = {}; }

void CharacterView::OnCreated() {
    viewRoot_ = &Object().AddChild("ViewRoot");
    layerChanger_ = &Object().Add<LayerChanger>(opening_);
    Object().Add<ItemCollectTrigger>(opening_, collectItemEvent_);
}

void CharacterView::Initialize(float startScale, Vec3 startPos) {
    viewRoot_->GetTransform().SetLocalScale(startScale);
    viewRoot_->GetTransform().SetPosition(startPos);
    opening_.SetRadius(startScale);
    opening_.SetPosition(startPos);
    ShowOpening();
}

void CharacterView::Deinitialize() {
    layerChanger_->Deinitialize();
    moveInterpolator_.Clear();
    scaleTween_.Kill();
}

void CharacterView::FixedTick(Vec2 input, float moveSpeed, float dt) {
    Vec3 target = opening_.Position() + MoveDirection(input) * (moveSpeed * dt);
    opening_.MoveTo(target);
    // Where this step takes it, so that the view ends exactly where the opening does.
    moveInterpolator_.AddValue(target, GetWorld().Clock().Time());
}

void CharacterView::StopMove() {}

void CharacterView::Tick(Vec2, float) {
    if (moveInterpolator_.HaveValues()) viewRoot_->GetTransform().SetPosition(moveInterpolator_.GetValue(GetWorld().Clock().Time()));
    ShowOpening();
}

void CharacterView::SetScale(float value) {
    opening_.SetRadius(value);
    scaleTween_.Kill();
    scaleTween_ = BroTween::Scale(viewRoot_->GetTransform(), Vec3(value), ChangeScaleDuration).SetEase(ChangeScaleEase).Play();
}

void CharacterView::ShowOpening() {
    Vec3 place = GetPosition();
    float radius = viewRoot_->GetTransform().LocalScale().x;
    renderWorld_.opening.center = {place.x, place.z};
    renderWorld_.opening.radius = radius;
    renderWorld_.opening.depth = std::max(1.2f, 1.5f * radius);
}

}  // namespace Features::Level
