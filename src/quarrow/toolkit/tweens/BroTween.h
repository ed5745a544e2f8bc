// Everything that moves by itself begins here. Each call takes a tween from its pool and sets it up; nothing
// moves before Play. See BroTweenBase.h for its settings, BroSequence.h for several in a row, BroTweenAwait.h
// for waiting.
//
//     BroTween::Scale(target, to, duration)           from what it is now
//     BroTween::Scale(target, from, to, duration)
#pragma once

#include "engine/base/Math.h"
#include "quarrow/toolkit/tweens/BroSequence.h"
#include "quarrow/toolkit/tweens/VectorSteps.h"

namespace Engine {
class CanvasGroup;
class Graphic;
class Image;
class RectTransform;
class Selectable;
class Slider;
class Transform;
}  // namespace Engine

namespace Infrastructure {

struct ButtonBounceParams;

enum class RotateMode : int32_t {
    Shortest = 0,
    Full = 1,  // as many degrees as the angles say, also several turns
};

namespace BroTween {

BroTweenBase& Position(Engine::Transform& target, Engine::Vec3 to, float duration);
BroTweenBase& Position(Engine::Transform& target, Engine::Vec3 from, Engine::Vec3 to, float duration);
BroTweenBase& PositionLocal(Engine::Transform& target, Engine::Vec3 to, float duration);
BroTweenBase& PositionLocal(Engine::Transform& target, Engine::Vec3 from, Engine::Vec3 to, float duration);
BroTweenBase& Scale(Engine::Transform& target, Engine::Vec3 to, float duration);
BroTweenBase& Scale(Engine::Transform& target, Engine::Vec3 from, Engine::Vec3 to, float duration);
BroTweenBase& AnchoredPosition(Engine::RectTransform& target, Engine::Vec2 to, float duration);
BroTweenBase& AnchoredPosition(Engine::RectTransform& target, Engine::Vec2 from, Engine::Vec2 to,
                               float duration);
BroTweenBase& RectSizeDelta(Engine::RectTransform& target, Engine::Vec2 to, float duration);
BroTweenBase& RectSizeDelta(Engine::RectTransform& target, Engine::Vec2 from, Engine::Vec2 to,
                            float duration);
BroTweenBase& ColorImage(Engine::Graphic& target, Engine::Color to, float duration);
BroTweenBase& ColorImage(Engine::Graphic& target, Engine::Color from, Engine::Color to, float duration);
BroTweenBase& ColorText(Engine::Graphic& target, Engine::Color to, float duration);
BroTweenBase& ColorText(Engine::Graphic& target, Engine::Color from, Engine::Color to, float duration);
BroTweenBase& FadeImage(Engine::Graphic& target, float to, float duration);
BroTweenBase& FadeImage(Engine::Graphic& target, float from, float to, float duration);
BroTweenBase& FadeText(Engine::Graphic& target, float to, float duration);
BroTweenBase& FadeText(Engine::Graphic& target, float from, float to, float duration);
BroTweenBase& FadeCanvasGroup(Engine::CanvasGroup& target, float to, float duration);
BroTweenBase& FadeCanvasGroup(Engine::CanvasGroup& target, float from, float to, float duration);
BroTweenBase& SliderMove(Engine::Slider& target, float to, float duration);
BroTweenBase& SliderMove(Engine::Slider& target, float from, float to, float duration);

// The image's fill. One that is fuller than `to` starts from empty.
BroTweenBase& SliderImageMove(Engine::Image& target, float from, float to, float duration);

// Angles in degrees, or rotations, which turn the shortest way.
BroTweenBase& Rotation(Engine::Transform& target, Engine::Vec3 to, float duration,
                       RotateMode mode = RotateMode::Shortest);
BroTweenBase& Rotation(Engine::Transform& target, Engine::Vec3 from, Engine::Vec3 to, float duration,
                       RotateMode mode = RotateMode::Shortest);
BroTweenBase& Rotation(Engine::Transform& target, Engine::Quat to, float duration);
BroTweenBase& Rotation(Engine::Transform& target, Engine::Quat from, Engine::Quat to, float duration);
BroTweenBase& RotationLocal(Engine::Transform& target, Engine::Vec3 to, float duration,
                            RotateMode mode = RotateMode::Shortest);
BroTweenBase& RotationLocal(Engine::Transform& target, Engine::Vec3 from, Engine::Vec3 to, float duration,
                            RotateMode mode = RotateMode::Shortest);
BroTweenBase& RotationLocal(Engine::Transform& target, Engine::Quat to, float duration);
BroTweenBase& RotationLocal(Engine::Transform& target, Engine::Quat from, Engine::Quat to, float duration);

// The scale is `defaultScale` times the curve, not what it was before.
BroTweenBase& ScaleByCurve(Engine::Transform& target, float duration, const Engine::Curve& curve);
BroTweenBase& ScaleByCurve(Engine::Transform& target, Engine::Vec3 defaultScale, float duration,
                           const Engine::Curve& curve);

// A push that swings back, and jitter. Elements of the interface stay in their plane.
//
//     BroTween::ShakePosition(icon, {.strength = {6, 6, 0}, .duration = 0.3f})
BroTweenBase& PunchPosition(Engine::Transform& target, PunchParams punch);
BroTweenBase& PunchPosition(Engine::Transform& target, const std::vector<VectorStep>& steps);
BroTweenBase& PunchRotation(Engine::Transform& target, PunchParams punch);
BroTweenBase& PunchRotation(Engine::Transform& target, const std::vector<VectorStep>& steps);
BroTweenBase& PunchScale(Engine::Transform& target, PunchParams punch);
BroTweenBase& PunchScale(Engine::Transform& target, const std::vector<VectorStep>& steps);
BroTweenBase& ShakePosition(Engine::Transform& target, ShakeParams shake);
BroTweenBase& ShakePosition(Engine::Transform& target, const std::vector<VectorStep>& steps);
BroTweenBase& ShakeRotation(Engine::Transform& target, ShakeParams shake);
BroTweenBase& ShakeRotation(Engine::Transform& target, const std::vector<VectorStep>& steps);

// Hands every value to a function, which may belong to an owner. From 0 to 1 when nothing else is said.
BroTweenBase& Float(TweenCallback<float> setter, float from, float to, float duration);
inline BroTweenBase& Float(const Engine::Referable& owner, std::function<void(float)> setter, float from,
                           float to, float duration) {
    return Float({owner, std::move(setter)}, from, to, duration);
}
inline BroTweenBase& Float(TweenCallback<float> setter, float duration) {
    return Float(std::move(setter), 0, 1, duration);
}
inline BroTweenBase& Float(const Engine::Referable& owner, std::function<void(float)> setter,
                           float duration) {
    return Float({owner, std::move(setter)}, 0, 1, duration);
}
// Only when the whole number changes.
BroTweenBase& Int(TweenCallback<int> setter, int from, int to, float duration);
inline BroTweenBase& Int(const Engine::Referable& owner, std::function<void(int)> setter, int from, int to,
                         float duration) {
    return Int({owner, std::move(setter)}, from, to, duration);
}

BroSequence& Sequence();
// Plays its items `repeatCount` times, for ever below 0, with a pause after each time.
BroSequence& SequenceLoop(int repeatCount, LoopType type);
BroSequence& SequenceLoop(float betweenDelay, int repeatCount, LoopType type);

// Calls later, in unscaled time; plays at once.
BroTweenSafe DelayedCall(float delay, TweenCallback<> callback);
inline BroTweenSafe DelayedCall(float delay, const Engine::Referable& owner, std::function<void()> callback) {
    return DelayedCall(delay, {owner, std::move(callback)});
}

// How the game's buttons answer a tap: the configured bounce around a scale of 1.
BroTweenBase& Bounce(Engine::Transform& target);
// The same, with the callback at the configured moment or at the end. The control takes no taps meanwhile;
// killing the bounce leaves it switched off.
// Nothing in the game uses these yet (buttons bounce by themselves): they wait for other controls.
BroSequence& ClickBounceWithCallBack(Engine::Selectable& selectable, Engine::Transform& bounceTarget,
                                     TweenCallback<> callback, bool callbackOnEnd = false);
BroSequence& ClickBounceWithCallBack(Engine::Selectable& selectable, Engine::Transform& bounceTarget,
                                     TweenCallback<> callback, const ButtonBounceParams& bounce);
inline BroSequence& ClickBounceWithCallBack(Engine::Selectable& selectable, Engine::Transform& bounceTarget,
                                            const Engine::Referable& owner, std::function<void()> callback,
                                            bool callbackOnEnd = false) {
    return ClickBounceWithCallBack(selectable, bounceTarget, {owner, std::move(callback)}, callbackOnEnd);
}

}  // namespace BroTween
}  // namespace Infrastructure
