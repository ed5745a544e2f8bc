#include "quarrow/gameplay/hole/CharacterView.h"

#include "engine/base/Curve.h"
#include "engine/render/RenderWorld.h"
#include "engine/scene/World.h"
#include "quarrow/gameplay/effects/CharacterFXController.h"
#include "quarrow/gameplay/effects/EffectPictures.h"
#include "quarrow/gameplay/hole/ItemCollectTrigger.h"
#include "quarrow/gameplay/hole/LayerChanger.h"
#include "quarrow/gameplay/hole/MouthKeeper.h"
#include "quarrow/gameplay/hole/ProgressSceneView.h"
#include "quarrow/gameplay/table/LayerConstants.h"
#include "quarrow/gameplay/table/LevelTableView.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

// It grows like something that has eaten well: too far, back, and settles.
constexpr float ChangeScaleDuration = 0.45f;
const Curve ChangeScaleEase = Curve::Through({{0, 0}, {0.4f, 1.3f}, {0.7f, 0.92f}, {1, 1}});
constexpr float GulpDuration = 0.3f;
constexpr float ArrowInterpolateSpeed = 25;  // a second
// So much of the rim, at most, stays off the table's frame; more would keep the hole from what lies at the
// edge.
constexpr float RimOnFloor = 0.1f;

struct HoleLook {
    Color rim, wall, filledRim, arrow;
};

HoleLook LookOf(CharacterViewType type) {
    const Color white = Color::Rgb(0xFFFFFF), blue = Color::Rgb(0x3B55E0), green = Color::Rgb(0x7FDB36),
                yellow = Color::Rgb(0xFFD23A);
    switch (type) {
        case CharacterViewType::Base:
            return {white, blue, green, white.WithAlpha(0.85f)};
        case CharacterViewType::Boosted:
            return {yellow, blue, green, white.WithAlpha(0.85f)};
        case CharacterViewType::SuperSpeed:
            return {Color::Rgb(0xFFB02E), Color::Rgb(0xB02CD0), Color::Rgb(0xFFF3A0), yellow};
    }
    return {};
}

}  // namespace

Vec3 MoveDirection(Vec2 input) {
    float length = glm::length(input);
    return length > 0.00001f ? Vec3(input.x, 0, input.y) / length : Vec3(0);
}

CharacterView::CharacterView(const Services& services)
    : services_(services),
      opening_(services.physics, {.sinkingLayer = LayerConstants::NoCollabPhysLayer,
                                  .rigLayer = LayerConstants::HoleRigLayer,
                                  .largestThing = services.largestThing}) {}

CharacterView::~CharacterView() {
    services_.renderWorld.opening = {};
}

void CharacterView::OnCreated() {
    viewRoot_ = &Object().AddChild("ViewRoot");
    layerChanger_ = &Object().Add<LayerChanger>(opening_);
    Object().Add<ItemCollectTrigger>(opening_, services_.collectItemEvent);
    Object().Add<MouthKeeper>(opening_, services_.collectItemEvent);
    progressView_ = &Object()
                         .AddChild("Progress")
                         .Add<ProgressSceneView>(services_.ui, services_.renderWorld, services_.camera);
    fxController_ = &Object().AddChild("Effects").Add<CharacterFXController>(services_.renderWorld);
}

void CharacterView::Initialize(float startScale, Vec3 startPos) {
    viewRoot_->GetTransform().SetLocalScale(startScale);
    viewRoot_->GetTransform().SetPosition(startPos);
    fxController_->GetTransform().SetLocalScale(startScale);
    opening_.SetRadius(startScale);
    opening_.SetPosition(startPos);
    SetCharacterViewType(CharacterViewType::Base);
    // Seen from the first frame on.
    LateUpdate();
    progressView_->LateUpdate();
}

void CharacterView::Deinitialize() {
    layerChanger_->Deinitialize();
    progressView_->Deinitialize();
    fxController_->Deinitialize();
    moveInterpolator_.Clear();
    scaleTween_.Kill();
}

void CharacterView::FixedTick(Vec2 input, float moveSpeed, float dt) {
    wish_ = opening_.Position() + MoveDirection(input) * (moveSpeed * dt);
}

void CharacterView::PhysicsStep() {
    // A hole that has grown beside the edge moves off it by itself, but never in a leap.
    constexpr float LongestPush = 0.06f;
    Vec3 from = opening_.Position();
    Vec3 wish = wish_.value_or(from);
    Vec2 room = services_.table.Floor().KeepInside({wish.x, wish.z}, opening_.Radius() + RimOnFloor);
    Vec3 way = Vec3(room.x, from.y, room.y) - from;
    float longest = glm::distance(wish, from) + LongestPush;
    if (glm::length(way) > longest) way *= longest / glm::length(way);
    if (!wish_ && glm::length(way) < 0.005f) return;
    wish_.reset();
    opening_.MoveTo(from + way);
    // Where this step takes it: what is seen then ends exactly where things fall in.
    moveInterpolator_.AddValue(from + way, GetWorld().Clock().Time());
}

void CharacterView::StopMove() {
    isArrowShown_ = false;
}

void CharacterView::Tick(Vec2 input, float dt) {
    if (moveInterpolator_.HaveValues())
        viewRoot_->GetTransform().SetPosition(moveInterpolator_.GetValue(GetWorld().Clock().Time()));
    Vec3 direction = MoveDirection(input);
    if (direction == Vec3(0)) return;
    float target = glm::degrees(std::atan2(-direction.x, direction.z));
    float way = std::remainder(target - arrowTurn_, 360.0f);
    arrowTurn_ = isArrowShown_ ? arrowTurn_ + way * std::min(ArrowInterpolateSpeed * dt, 1.0f) : target;
    isArrowShown_ = true;
}

void CharacterView::LateUpdate() {
    Vec3 place = GetPosition();
    float radius = viewRoot_->GetTransform().LocalScale().x;
    Opening& seen = services_.renderWorld.opening;
    seen.center = {place.x, place.z};
    seen.radius = radius;
    seen.depth = std::max(1.2f, 1.5f * radius);
    fxController_->GetTransform().SetPosition(place + Vec3(0, 0.05f, 0));
    // The rim swells with each bite.
    gulp_ = std::max(gulp_ - GetWorld().Clock().Delta() / GulpDuration, 0.0f);
    seen.rimWidth = 0.12f / std::pow(radius, 0.25f) * (1 + 0.45f * gulp_ * gulp_);
    if (isArrowShown_) ShowArrow();
}

void CharacterView::ShowArrow() {
    float radius = viewRoot_->GetTransform().LocalScale().x;
    Vec3 place = GetPosition() + FromEuler({0, -arrowTurn_, 0}) * Vec3(0, 0, 1.42f * radius);
    if (!services_.table.Floor().Contains({place.x, place.z})) return;
    services_.renderWorld.billboards.push_back(
        {.picture = EffectPicture(services_.renderWorld, EffectShape::Arrow),
         .position = place + Vec3(0, 0.03f, 0),
         .size = Vec2(0.5f * std::sqrt(radius)),
         .turn = arrowTurn_,
         .color = arrowColor_,
         .lies = true});
}

void CharacterView::SetScale(float value) {
    opening_.SetRadius(value);
    // Effects are at once as large as the hole is going to be.
    fxController_->GetTransform().SetLocalScale(value);
    scaleTween_.Kill();
    scaleTween_ = BroTween::Scale(viewRoot_->GetTransform(), Vec3(value), ChangeScaleDuration)
                      .SetEase(ChangeScaleEase)
                      .Play();
}

void CharacterView::SetCharacterViewType(CharacterViewType type) {
    HoleLook look = LookOf(type);
    Opening& seen = services_.renderWorld.opening;
    seen.rim = look.rim;
    seen.wall = look.wall;
    seen.filledRim = look.filledRim;
    arrowColor_ = look.arrow;
}

void CharacterView::PlayLevelUpFx() {
    progressView_->AnimateText();
    fxController_->PlayLevelUpFX();
}

}  // namespace Features::Level
