/*
 * Flies a pooled picture from one point to another and sends it back to the pool when its sequence
 * is over. Show stores the two points, and Move reads them again at each step, so the one sequence
 * that the icon keeps can serve a new route on the next flight. The sequence ends in Arrive, which
 * calls back first and releases afterwards. A release on the way goes through OnPoolRelease
 * instead, which drops the callback.
 */
#include "quarrow/toolkit/pools/FloatingIcon.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure::Pool {

using Engine::Vec2;
using Engine::Vec3;

PoolableFloatingIcon::PoolableFloatingIcon(Engine::CanvasGroup& canvasGroup, Icon& icon,
                                           FloatingIconAnimationParams anim)
    : canvasGroup_(canvasGroup), icon_(icon), anim_(std::move(anim)) {}

Icon& PoolableFloatingIcon::Picture() const {
    return *icon_;
}

void PoolableFloatingIcon::Show(std::string picture, Vec2 startPosition, Vec2 endPosition) {
    if (!picture.empty()) icon_->SetPicture(std::move(picture));
    startPosition_ = startPosition;
    endPosition_ = endPosition;
    GetTransform().SetPosition({startPosition, 0});
    // Sets the size for the moment before the first step of the tween: a curve that begins at 0.7
    // must not show a frame at full size.
    GetTransform().SetLocalScale(anim_.scaleCurve.Evaluate(0));
}

void PoolableFloatingIcon::ShowAndFly(std::string picture, Vec2 startPosition, Vec2 endPosition) {
    Show(std::move(picture), startPosition, endPosition);
    // Killing itself at the end is switched off, so the finished sequence can be rewound for the
    // next flight. It is built just when there is nothing to rewind.
    if (!seq_.TryRewind()) seq_ = GetSequence().SetAutoKill(false).ToSafe();
    seq_.Play();
}

void PoolableFloatingIcon::ShowAndFly(std::string picture, const Engine::Transform& start,
                                      Vec2 finishPosShiftedFromStart) {
    Vec2 from = start.Position();
    // The shift is scaled to the screen, the start is there already: with a unit of 0.5, a shift
    // of 100 ends 50 beside it.
    ShowAndFly(std::move(picture), from, from + finishPosShiftedFromStart * Unit());
}

void PoolableFloatingIcon::SetOnCompleteCallback(const Engine::Referable& owner,
                                                 std::function<void()> callback) {
    // Holds for one flight, as both Arrive and OnPoolRelease empty it; a second call replaces the
    // first.
    onComplete_ = {owner, std::move(callback)};
}

BroSequence& PoolableFloatingIcon::GetSequence() {
    Engine::Transform& self = GetTransform();
    BroSequence& sequence = BroTween::Sequence().SetUpdate(true);
    // All parts start at 0 and run side by side; one without a duration is left out. Without the
    // move, the icon stays where Show put it.
    if (anim_.moveDuration > 0) {
        sequence.Insert(0, BroTween::Float(
                               *this, [this](float progress) { Move(progress); }, 0, 1, anim_.moveDuration)
                               .SetEase(anim_.movementEaseCurve));
    }
    if (anim_.scaleDuration > 0)
        sequence.Insert(0, BroTween::ScaleByCurve(self, anim_.scaleDuration, anim_.scaleCurve));
    if (anim_.rotateSpeedZ != 0 && anim_.rotateDuration > 0) {
        sequence.Insert(0, BroTween::RotationLocal(self, Vec3(0, 0, anim_.rotateSpeedZ), anim_.rotateDuration,
                                                   RotateMode::Full)
                               .SetEase(anim_.rotateEaseCurve));
    }
    // Belongs to the whole sequence, so arrival waits for the longest part: a move of 1 and a turn
    // of 1.5 end at 1.5.
    return sequence.OnComplete(*this, [this] { Arrive(); });
}

float PoolableFloatingIcon::Unit() const {
    // Reads x alone, so the parent has to be scaled evenly, and there must be a parent.
    return Object().Parent()->GetTransform().Scale().x;
}

void PoolableFloatingIcon::Move(float v) {
    Vec2 share{anim_.movementCurveX.Evaluate(v), anim_.movementCurveY.Evaluate(v)};
    Vec2 detour{anim_.horizontalOffsetCurve.Evaluate(v) * anim_.offsetHorizontalMulti,
                anim_.verticalOffsetCurve.Evaluate(v) * anim_.offsetVerticalMulti};
    // From (100, 200) to (300, 600) with both shares at 0.5, a horizontal offset of 1 times -150
    // and a unit of 0.5: (200, 400) less 75 in x gives (125, 400).
    Vec2 place = startPosition_ + (endPosition_ - startPosition_) * share + detour * Unit();
    GetTransform().SetPosition({place, GetTransform().Position().z});
}

void PoolableFloatingIcon::Arrive() {
    // Moved out before the call, so the function stays alive even if it leads to OnPoolRelease,
    // which clears the field.
    TweenCallback<> arrived = std::exchange(onComplete_, {});
    arrived();
    ReleaseToPool();
}

void PoolableFloatingIcon::SetCanvasGroupActive() {
    canvasGroup_->SetAlpha(1);
}
void PoolableFloatingIcon::SetCanvasGroupNotActive() {
    canvasGroup_->SetAlpha(0);
}

void PoolableFloatingIcon::OnPoolRelease() {
    // Must come before Complete, so that completing the sequence finds no callback to call.
    onComplete_ = {};
    SetCanvasGroupNotActive();
    seq_.Complete(false);
}

}  // namespace Infrastructure::Pool
