/*
 * Builds tweens on request: each function takes one from its pool, sets it up and returns it, and
 * DelayedCall also starts it. A property is a constant pair of functions that read and write it as
 * a Vec4, so one ValueTween class can drive numbers, vectors, colours and rotations. Drive gives
 * such a tween a start and an end, while Follow, Punch and Shake give a StepTween a list of steps.
 * The pools must be ready before any call, and BroTweenService before a shake or a button bounce.
 */
#include "quarrow/toolkit/tweens/BroTween.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"
#include "quarrow/toolkit/tweens/TweenPools.h"

namespace Infrastructure {
namespace {

using namespace Engine;

// A value fills the Vec4 from x on. Unpack reads the same places, so the two overloads for a type
// must change together.
Vec4 Pack(float v) {
    return {v, 0, 0, 0};
}
Vec4 Pack(Vec2 v) {
    return {v, 0, 0};
}
Vec4 Pack(Vec3 v) {
    return {v, 0};
}
Vec4 Pack(Color v) {
    return {v.r, v.g, v.b, v.a};
}
Vec4 Pack(Quat v) {
    return {v.x, v.y, v.z, v.w};
}

void Unpack(const Vec4& v, float& value) {
    value = v.x;
}
void Unpack(const Vec4& v, Vec2& value) {
    value = Vec2(v);
}
void Unpack(const Vec4& v, Vec3& value) {
    value = Vec3(v);
}
void Unpack(const Vec4& v, Color& value) {
    value = {v.x, v.y, v.z, v.w};
}
void Unpack(const Vec4& v, Quat& value) {
    // Numbers blended one by one lose their unit length: midway between (0, 0, 0, 1) and (0, 0, 1,
    // 0) lies (0, 0, 0.5, 0.5), about 0.71 long. A rotation needs length 1.
    value = glm::normalize(Quat(v.w, v.x, v.y, v.z));
}

// A property by the functions that get and set it.
template <class Target, class Value, Value (Target::*Get)() const, void (Target::*Set)(Value)>
constexpr TweenedValue Property(TweenedValue::Nature nature = TweenedValue::Swings) {
    // The cast from void* adjusts no address, so the pointer must have come from a Target*. That
    // is why the functions below declare their target as the type the property was made for.
    return {[](const void* target) { return Pack((static_cast<const Target*>(target)->*Get)()); },
            [](void* target, const Vec4& numbers) {
                Value value;
                Unpack(numbers, value);
                (static_cast<Target*>(target)->*Set)(value);
            },
            nature};
}

// Tweens receive these constants by address, so they stay at namespace scope, where they live as
// long as the program.
constexpr auto PositionValue = Property<Transform, Vec3, &Transform::Position, &Transform::SetPosition>();
constexpr auto PositionLocalValue =
    Property<Transform, Vec3, &Transform::LocalPosition, &Transform::SetLocalPosition>();
constexpr auto ScaleValue = Property<Transform, Vec3, &Transform::LocalScale, &Transform::SetLocalScale>();
constexpr auto RotationValue =
    Property<Transform, Quat, &Transform::Rotation, &Transform::SetRotation>(TweenedValue::IsRotation);
constexpr auto RotationLocalValue =
    Property<Transform, Quat, &Transform::LocalRotation, &Transform::SetLocalRotation>(
        TweenedValue::IsRotation);
// Three separate angles, for RotateMode::Full: from 0 to 720 they pass through two whole turns,
// whereas as quaternions both ends are the same rotation.
constexpr auto AnglesValue = Property<Transform, Vec3, &Transform::Euler, &Transform::SetEuler>();
constexpr auto AnglesLocalValue =
    Property<Transform, Vec3, &Transform::LocalEuler, &Transform::SetLocalEuler>();
constexpr auto AnchoredPositionValue =
    Property<RectTransform, Vec2, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>();
constexpr auto SizeDeltaValue =
    Property<RectTransform, Vec2, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta>();
constexpr auto ColorValue =
    Property<Graphic, Color, &Graphic::Color, &Graphic::SetColor>(TweenedValue::StaysBetween);
constexpr auto AlphaValue =
    Property<Graphic, float, &Graphic::Alpha, &Graphic::SetAlpha>(TweenedValue::IsShare);
constexpr auto GroupAlphaValue =
    Property<CanvasGroup, float, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(TweenedValue::IsShare);
constexpr auto SliderValue = Property<Slider, float, &Slider::Value, &Slider::SetValue>();
constexpr auto FillValue = Property<Image, float, &Image::FillAmount, &Image::SetFillAmount>();

// One way to ask any target for the Referable that goes into its tween. A component is one itself;
// a Transform passes on its object.
const Referable& LifeOf(const Component& component) {
    return component;
}
const Referable& LifeOf(const Transform& transform) {
    return transform.Object();
}

template <class Target, class Value>
ValueTween& Drive(const TweenedValue& value, Target& target, Value from, Value to, float duration) {
    return TweenPools().Get<ValueTween>().SetParams({&value, &target, LifeOf(target)}, Pack(from), Pack(to),
                                                    duration);
}
// From what it is now.
template <class Target, class Value>
ValueTween& Drive(const TweenedValue& value, Target& target, Value to, float duration) {
    // The start is read here, while the tween is built, not at Play. Two Scale calls without
    // `from`, to 2 and then to 3 on a target at 1, both start from 1 even when appended to one
    // sequence.
    return TweenPools().Get<ValueTween>().SetParams({&value, &target, LifeOf(target)}, value.read(&target),
                                                    Pack(to), duration);
}

// Where a punch or shake comes to rest: as asked, or as it is now.
Vec3 Rest(const std::optional<Vec3>& around, const TweenedValue& value, const Transform& target) {
    if (around) return *around;
    // Steps are Vec3, and the first three numbers of a quaternion are no angles, so a rotation
    // rests at its local Euler angles.
    return value.nature == TweenedValue::IsRotation ? target.LocalEuler() : Vec3(value.read(&target));
}

// Copies the steps over whatever the pooled tween held, so the caller's list may go away
// afterwards.
StepTween& Follow(const TweenedValue& value, Transform& target, const std::vector<VectorStep>& steps) {
    StepTween& tween = TweenPools().Get<StepTween>();
    tween.Steps() = steps;
    return tween.SetParams({&value, &target, LifeOf(target)});
}
StepTween& Punch(const TweenedValue& value, Transform& target, const PunchParams& punch) {
    StepTween& tween = TweenPools().Get<StepTween>();
    VectorStepsCalculator::GetRandomPunches(tween.Steps(), Rest(punch.around, value, target), punch);
    return tween.SetParams({&value, &target, LifeOf(target)});
}
// The random steps are worked out here, at creation, with the generator that the service shares
// out.
StepTween& Shake(const TweenedValue& value, Transform& target, const ShakeParams& shake) {
    StepTween& tween = TweenPools().Get<StepTween>();
    VectorStepsCalculator::GetRandomShakes(tween.Steps(), Rest(shake.around, value, target), shake,
                                           BroTweenService::I()->Random());
    return tween.SetParams({&value, &target, LifeOf(target)});
}

const ButtonBounceParams& ButtonBounce() {
    return BroTweenService::I()->Config().ButtonBounce();
}

}  // namespace

namespace BroTween {

BroTweenBase& Position(Transform& target, Vec3 to, float duration) {
    return Drive(PositionValue, target, to, duration);
}
BroTweenBase& Position(Transform& target, Vec3 from, Vec3 to, float duration) {
    return Drive(PositionValue, target, from, to, duration);
}
BroTweenBase& PositionLocal(Transform& target, Vec3 to, float duration) {
    return Drive(PositionLocalValue, target, to, duration);
}
BroTweenBase& PositionLocal(Transform& target, Vec3 from, Vec3 to, float duration) {
    return Drive(PositionLocalValue, target, from, to, duration);
}
BroTweenBase& Scale(Transform& target, Vec3 to, float duration) {
    return Drive(ScaleValue, target, to, duration);
}
BroTweenBase& Scale(Transform& target, Vec3 from, Vec3 to, float duration) {
    return Drive(ScaleValue, target, from, to, duration);
}
BroTweenBase& AnchoredPosition(RectTransform& target, Vec2 to, float duration) {
    return Drive(AnchoredPositionValue, target, to, duration);
}
BroTweenBase& AnchoredPosition(RectTransform& target, Vec2 from, Vec2 to, float duration) {
    return Drive(AnchoredPositionValue, target, from, to, duration);
}
BroTweenBase& RectSizeDelta(RectTransform& target, Vec2 to, float duration) {
    return Drive(SizeDeltaValue, target, to, duration);
}
BroTweenBase& RectSizeDelta(RectTransform& target, Vec2 from, Vec2 to, float duration) {
    return Drive(SizeDeltaValue, target, from, to, duration);
}
// Alpha is one of the four numbers, so `to` also sets the opacity: to change only the tint, pass
// the present alpha along in it.
BroTweenBase& ColorImage(Graphic& target, Color to, float duration) {
    return Drive(ColorValue, target, to, duration);
}
BroTweenBase& ColorImage(Graphic& target, Color from, Color to, float duration) {
    return Drive(ColorValue, target, from, to, duration);
}
BroTweenBase& ColorText(Graphic& target, Color to, float duration) {
    return Drive(ColorValue, target, to, duration);
}
BroTweenBase& ColorText(Graphic& target, Color from, Color to, float duration) {
    return Drive(ColorValue, target, from, to, duration);
}
BroTweenBase& FadeImage(Graphic& target, float to, float duration) {
    return Drive(AlphaValue, target, to, duration);
}
BroTweenBase& FadeImage(Graphic& target, float from, float to, float duration) {
    return Drive(AlphaValue, target, from, to, duration);
}
BroTweenBase& FadeText(Graphic& target, float to, float duration) {
    return Drive(AlphaValue, target, to, duration);
}
BroTweenBase& FadeText(Graphic& target, float from, float to, float duration) {
    return Drive(AlphaValue, target, from, to, duration);
}
BroTweenBase& FadeCanvasGroup(CanvasGroup& target, float to, float duration) {
    return Drive(GroupAlphaValue, target, to, duration);
}
BroTweenBase& FadeCanvasGroup(CanvasGroup& target, float from, float to, float duration) {
    return Drive(GroupAlphaValue, target, from, to, duration);
}
BroTweenBase& SliderMove(Slider& target, float to, float duration) {
    return Drive(SliderValue, target, to, duration);
}
BroTweenBase& SliderMove(Slider& target, float from, float to, float duration) {
    return Drive(SliderValue, target, from, to, duration);
}

BroTweenBase& SliderImageMove(Image& target, float from, float to, float duration) {
    // Happens during the call, ahead of Play: a bar filled to 0.8 and sent to 0.3 is emptied at
    // once. The tween itself runs from `from` either way.
    if (target.FillAmount() > to) target.SetFillAmount(0);
    return Drive(FillValue, target, from, to, duration);
}

BroTweenBase& Rotation(Transform& target, Vec3 to, float duration, RotateMode mode) {
    // FromEuler gives a Quat, so this lands in the overload for rotations. About one axis from 0
    // to 270 degrees, the shortest way goes 90 back, while Full goes 270 forward.
    if (mode == RotateMode::Shortest) return Rotation(target, FromEuler(to), duration);
    return Drive(AnglesValue, target, to, duration);
}
BroTweenBase& Rotation(Transform& target, Vec3 from, Vec3 to, float duration, RotateMode mode) {
    // Both ends become rotations, so a whole turn from 0 to 360 comes out as no movement; Full is
    // the mode for it.
    if (mode == RotateMode::Shortest) return Rotation(target, FromEuler(from), FromEuler(to), duration);
    return Drive(AnglesValue, target, from, to, duration);
}
BroTweenBase& Rotation(Transform& target, Quat to, float duration) {
    return Drive(RotationValue, target, to, duration);
}
BroTweenBase& Rotation(Transform& target, Quat from, Quat to, float duration) {
    return Drive(RotationValue, target, from, to, duration);
}
BroTweenBase& RotationLocal(Transform& target, Vec3 to, float duration, RotateMode mode) {
    if (mode == RotateMode::Shortest) return RotationLocal(target, FromEuler(to), duration);
    return Drive(AnglesLocalValue, target, to, duration);
}
BroTweenBase& RotationLocal(Transform& target, Vec3 from, Vec3 to, float duration, RotateMode mode) {
    if (mode == RotateMode::Shortest) return RotationLocal(target, FromEuler(from), FromEuler(to), duration);
    return Drive(AnglesLocalValue, target, from, to, duration);
}
BroTweenBase& RotationLocal(Transform& target, Quat to, float duration) {
    return Drive(RotationLocalValue, target, to, duration);
}
BroTweenBase& RotationLocal(Transform& target, Quat from, Quat to, float duration) {
    return Drive(RotationLocalValue, target, from, to, duration);
}

BroTweenBase& ScaleByCurve(Transform& target, float duration, const Curve& curve) {
    return ScaleByCurve(target, Vec3(1), duration, curve);
}
BroTweenBase& ScaleByCurve(Transform& target, Vec3 defaultScale, float duration, const Curve& curve) {
    // Starting at 0 leaves just defaultScale times the curve: at a curve value of 1.2 and a
    // default of 2 the scale is 2.4. The current scale is not read, so quickly repeated bounces do
    // not build on one another.
    return Drive(ScaleValue, target, Vec3(0), defaultScale, duration).Along(curve);
}

BroTweenBase& PunchPosition(Transform& target, PunchParams punch) {
    // Objects with a rect lie in the plane of the interface, so depth is dropped. `punch` is a
    // copy; the caller's own stays unchanged.
    if (target.Object().RectOrNull()) punch.direction.z = 0;
    return Punch(PositionLocalValue, target, punch);
}
BroTweenBase& PunchPosition(Transform& target, const std::vector<VectorStep>& steps) {
    return Follow(PositionLocalValue, target, steps);
}
BroTweenBase& PunchRotation(Transform& target, PunchParams punch) {
    // The direction counts as angles here. No axis is dropped, since turning about z keeps an
    // element in its plane.
    return Punch(RotationLocalValue, target, punch);
}
BroTweenBase& PunchRotation(Transform& target, const std::vector<VectorStep>& steps) {
    return Follow(RotationLocalValue, target, steps);
}
BroTweenBase& PunchScale(Transform& target, PunchParams punch) {
    // Punched again while swollen to 1.1, a target that belongs at 1 would settle at 1.1, unless
    // `around` is given as (1, 1, 1).
    return Punch(ScaleValue, target, punch);
}
BroTweenBase& PunchScale(Transform& target, const std::vector<VectorStep>& steps) {
    return Follow(ScaleValue, target, steps);
}
BroTweenBase& ShakePosition(Transform& target, ShakeParams shake) {
    if (target.Object().RectOrNull()) shake.strength.z = 0;
    return Shake(PositionLocalValue, target, shake);
}
BroTweenBase& ShakePosition(Transform& target, const std::vector<VectorStep>& steps) {
    return Follow(PositionLocalValue, target, steps);
}
BroTweenBase& ShakeRotation(Transform& target, ShakeParams shake) {
    return Shake(RotationLocalValue, target, shake);
}
BroTweenBase& ShakeRotation(Transform& target, const std::vector<VectorStep>& steps) {
    return Follow(RotationLocalValue, target, steps);
}

// There is no target to take a Referable from, so an owner has to come inside the setter, as the
// header's overloads arrange.
BroTweenBase& Float(TweenCallback<float> setter, float from, float to, float duration) {
    return TweenPools().Get<FloatTween>().SetParams(std::move(setter), from, to, duration);
}
BroTweenBase& Int(TweenCallback<int> setter, int from, int to, float duration) {
    return TweenPools().Get<IntTween>().SetParams(std::move(setter), from, to, duration);
}

BroSequence& Sequence() {
    return TweenPools().Get<BroSequence>();
}
BroSequence& SequenceLoop(int repeatCount, LoopType type) {
    // Even without a delay, the tick after a cycle ends goes to the restart and moves no item.
    return SequenceLoop(0, repeatCount, type);
}
BroSequence& SequenceLoop(float betweenDelay, int repeatCount, LoopType type) {
    return TweenPools().Get<BroSequenceLoop>().SetParams(betweenDelay, repeatCount, type);
}

BroTweenSafe DelayedCall(float delay, TweenCallback<> callback) {
    BroTweenBase& call = TweenPools().Get<BroCallback>().WithDelay(delay);
    // Unscaled time, so slowing the game's clock does not hold the call back. The caller gets a
    // handle, not a reference, because the tween may have ended by the time it is used.
    return call.SetUpdate(true).OnComplete(std::move(callback)).Play();
}

BroTweenBase& Bounce(Transform& target) {
    return ScaleByCurve(target, ButtonBounce().duration, ButtonBounce().curve);
}

BroSequence& ClickBounceWithCallBack(Selectable& selectable, Transform& bounceTarget,
                                     TweenCallback<> callback, bool callbackOnEnd) {
    // A copy, so that moving the callback below leaves the shared configuration untouched.
    ButtonBounceParams bounce = ButtonBounce();
    // The callback still comes before the control is switched on again, since items due at the
    // same time run in the order they were added.
    if (callbackOnEnd) bounce.callbackDelay = bounce.duration;
    return ClickBounceWithCallBack(selectable, bounceTarget, std::move(callback), bounce);
}

BroSequence& ClickBounceWithCallBack(Selectable& selectable, Transform& bounceTarget,
                                     TweenCallback<> callback, const ButtonBounceParams& bounce) {
    // With a bounce of 0.3 s and a callback at 0.1, the control goes off at 0, the callback runs
    // at 0.1 and the control comes on at 0.3. A callback at 0.5 stretches the sequence, and
    // switching on waits for it, because AppendCallback takes the duration reached by then.
    // OnComplete sets the scale to exactly 1, whatever value the curve ended on.
    return Sequence()
        .SetUpdate(true)
        .InsertCallback(0, selectable, [&selectable] { selectable.SetEnabled(false); })
        .Append(ScaleByCurve(bounceTarget, bounce.duration, bounce.curve))
        .InsertCallback(bounce.callbackDelay, std::move(callback))
        .AppendCallback(selectable, [&selectable] { selectable.SetEnabled(true); })
        .OnComplete(LifeOf(bounceTarget), [&bounceTarget] { bounceTarget.SetLocalScale(Vec3(1)); });
}

}  // namespace BroTween
}  // namespace Infrastructure
