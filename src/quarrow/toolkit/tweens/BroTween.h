// Everything that moves by itself begins here. Each call takes a tween from its pool and sets it up; nothing
// moves before Play. See BroTweenBase.h for its settings, BroSequence.h for several in a row, BroTweenAwait.h
// for waiting.
//
//     BroTween::Scale(target, to, duration)           from what it is now
//     BroTween::Scale(target, from, to, duration)
#pragma once

#include "engine/base/Math.h"
#include "quarrow/toolkit/tweens/BroSequence.h"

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
struct TweenedValue;

enum class RotateMode : int32_t {
    Shortest = 0,
    Full = 1,  // as many degrees as the angles say, also several turns
};

namespace BroTween {

template <class Target, class Value>
struct ValueFactory {
    const TweenedValue& value;
    BroTweenBase& operator()(Target& target, Value to, float duration) const;
    BroTweenBase& operator()(Target& target, Value from, Value to, float duration) const;
};

extern const ValueFactory<Engine::Transform, Engine::Vec3> Position, PositionLocal, Scale;
extern const ValueFactory<Engine::RectTransform, Engine::Vec2> AnchoredPosition, RectSizeDelta;
extern const ValueFactory<Engine::Graphic, Engine::Color> ColorImage, ColorText;
extern const ValueFactory<Engine::Graphic, float> FadeImage, FadeText;
extern const ValueFactory<Engine::CanvasGroup, float> FadeCanvasGroup;
extern const ValueFactory<Engine::Slider, float> SliderMove;

// The image's fill. One that is fuller than `to` starts from empty.
BroTweenBase& SliderImageMove(Engine::Image& target, float from, float to, float duration);

// Angles in degrees, or rotations, which turn the shortest way.
struct RotationFactory {
    const TweenedValue& rotation;
    const TweenedValue& angles;
    BroTweenBase& operator()(Engine::Transform& target, Engine::Vec3 to, float duration,
                             RotateMode mode = RotateMode::Shortest) const;
    BroTweenBase& operator()(Engine::Transform& target, Engine::Vec3 from, Engine::Vec3 to, float duration,
                             RotateMode mode = RotateMode::Shortest) const;
    BroTweenBase& operator()(Engine::Transform& target, Engine::Quat to, float duration) const;
    BroTweenBase& operator()(Engine::Transform& target, Engine::Quat from, Engine::Quat to,
                             float duration) const;
};
extern const RotationFactory Rotation, RotationLocal;

// The scale follows the curve, which is the tween's ease, times a scale of its own.
BroTweenBase& ScaleByCurve(Engine::Transform& target, float duration, const Engine::Curve& curve);
BroTweenBase& ScaleByCurve(Engine::Transform& target, Engine::Vec3 defaultScale, float duration,
                           const Engine::Curve& curve);

// Hands every value to a function, which may belong to an owner.
BroTweenBase& Float(std::function<void(float)> setter, float from, float to, float duration);
BroTweenBase& Float(const Engine::Referable& owner, std::function<void(float)> setter, float from, float to,
                    float duration);
// Only when the whole number changes.
BroTweenBase& Int(std::function<void(int)> setter, int from, int to, float duration);
BroTweenBase& Int(const Engine::Referable& owner, std::function<void(int)> setter, int from, int to,
                  float duration);

BroSequence& Sequence();
// Plays its items `repeatCount` times, for ever below 0, with a pause after each time.
BroSequence& SequenceLoop(int repeatCount, LoopType type);
BroSequence& SequenceLoop(float betweenDelay, int repeatCount, LoopType type);

// Calls later, in unscaled time; plays at once.
BroTweenSafe DelayedCall(float delay, std::function<void()> callback);
BroTweenSafe DelayedCall(float delay, const Engine::Referable& owner, std::function<void()> callback);

// How the game's buttons answer a tap: the configured bounce around a scale of 1.
BroTweenBase& Bounce(Engine::Transform& target);
// The same, and the callback at the configured moment or at the end. The control takes no taps meanwhile;
// killing the bounce leaves it switched off.
BroSequence& ClickBounceWithCallBack(Engine::Selectable& selectable, Engine::Transform& bounceTarget,
                                     TweenCallback<> callback, bool callbackOnEnd = false);
BroSequence& ClickBounceWithCallBack(Engine::Selectable& selectable, Engine::Transform& bounceTarget,
                                     TweenCallback<> callback, const ButtonBounceParams& bounce);

}  // namespace BroTween
}  // namespace Infrastructure
