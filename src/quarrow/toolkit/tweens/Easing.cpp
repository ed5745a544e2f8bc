/*
 * Turns a linear progress from 0 to 1 into an eased one. Evaluate picks the formula by Ease; a
 * family such as Quad needs only the curve that sets off slowly, from which Out and InOut build
 * the others by mirroring. CachedAnimationCurve does a similar job for a given curve, from evenly
 * spaced samples.
 */
#include "quarrow/toolkit/tweens/Easing.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"

namespace Infrastructure {
namespace {

constexpr float HalfPi = Engine::Pi / 2;
constexpr float Overshoot = 1.70158f;
constexpr float InOutOvershoot = Overshoot * 1.525f;
constexpr float ElasticPeriod = 0.3f;

template <int N>
float Power(float x) {
    if constexpr (N == 0)
        return 1;
    else
        return x * Power<N - 1>(x);
}

float InBack(float t, float overshoot) {
    // The bracket is negative early on, so the value first dips below 0: about -0.088 at t = 0.5
    // with Overshoot.
    return t * t * ((overshoot + 1) * t - overshoot);
}
float InCirc(float t) {
    return 1 - std::sqrt(1 - t * t);
}
float InExpo(float t) {
    // The formula alone would start at about 0.001 and not at 0.
    return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}

// An ease that comes to rest is the one that sets off, seen from the end; one that does both is made of two
// halves.
template <class Function>
float Out(float t, Function in) {
    return 1 - in(1 - t);
}
template <class Function>
float InOut(float t, Function in) {
    // With the square, 0.25 gives 0.125 and 0.75 gives 0.875; the halves meet at 0.5.
    return t < 0.5f ? 0.5f * in(2 * t) : 1 - 0.5f * in(2 - 2 * t);
}

}  // namespace

float StandardEasing::OutElastic(float t) {
    // At 1 the formula would still be about 0.0005 off, so the end is set exactly.
    if (t > 0.9999f) return 1;
    return std::exp2(-10 * t) * std::sin((t - ElasticPeriod / 4) * (2 * Engine::Pi / ElasticPeriod)) + 1;
}

float StandardEasing::OutBounce(float t) {
    constexpr float N = 7.5625f, D = 2.75f;
    // Four parabolas that meet at 1: at t = 2 / D the second gives 0.25 + 0.75 and the third
    // 0.0625 + 0.9375. The heights are the low points between the bounces.
    auto arc = [](float x, float height) { return N * x * x + height; };
    if (t < 1 / D) return arc(t, 0);
    if (t < 2 / D) return arc(t - 1.5f / D, 0.75f);
    if (t < 2.5f / D) return arc(t - 2.25f / D, 0.9375f);
    return arc(t - 2.625f / D, 0.984375f);
}

float StandardEasing::InElastic(float t) {
    // Mirroring works both ways, so Out turns the ease that comes to rest into the one that sets
    // off.
    return Out(t, OutElastic);
}

float StandardEasing::Evaluate(float t, Ease ease) {
    auto inSine = [](float x) { return 1 - std::cos(x * HalfPi); };
    auto inBounce = [](float x) { return Out(x, OutBounce); };
    switch (ease) {
        case Ease::Default:
        case Ease::Linear:
            return t;
        case Ease::InSine:
            return inSine(t);
        case Ease::OutSine:
            return std::sin(t * HalfPi);
        case Ease::InOutSine:
            return 0.5f * (1 - std::cos(Engine::Pi * t));
        case Ease::InQuad:
            return Power<2>(t);
        case Ease::OutQuad:
            return Out(t, Power<2>);
        case Ease::InOutQuad:
            return InOut(t, Power<2>);
        case Ease::InCubic:
            return Power<3>(t);
        case Ease::OutCubic:
            return Out(t, Power<3>);
        case Ease::InOutCubic:
            return InOut(t, Power<3>);
        case Ease::InQuart:
            return Power<4>(t);
        case Ease::OutQuart:
            return Out(t, Power<4>);
        case Ease::InOutQuart:
            return InOut(t, Power<4>);
        case Ease::InQuint:
            return Power<5>(t);
        case Ease::OutQuint:
            return Out(t, Power<5>);
        case Ease::InOutQuint:
            return InOut(t, Power<5>);
        case Ease::InExpo:
            return InExpo(t);
        case Ease::OutExpo:
            return Out(t, InExpo);
        case Ease::InOutExpo:
            return InOut(t, InExpo);
        case Ease::InCirc:
            return InCirc(t);
        case Ease::OutCirc:
            return Out(t, InCirc);
        case Ease::InOutCirc:
            return InOut(t, InCirc);
        case Ease::InElastic:
            return InElastic(t);
        case Ease::OutElastic:
            return OutElastic(t);
        case Ease::InOutElastic:
            return InOut(t, InElastic);
        case Ease::InBack:
            return InBack(t, Overshoot);
        case Ease::OutBack:
            return Out(t, [](float x) { return InBack(x, Overshoot); });
        case Ease::InOutBack:
            // InOut halves the dip, and the stronger overshoot makes up for it: -0.2 halved is
            // about the -0.1 that InBack reaches with Overshoot.
            return InOut(t, [](float x) { return InBack(x, InOutOvershoot); });
        case Ease::InBounce:
            return inBounce(t);
        case Ease::OutBounce:
            return OutBounce(t);
        case Ease::InOutBounce:
            return InOut(t, inBounce);
        case Ease::Custom:
            // BroTweenBase::Eased evaluates a custom curve itself; one that arrives here is logged
            // and stays linear.
            break;
    }
    Engine::Log::Info("Invalid ease type: {}.", static_cast<int>(ease));
    return t;
}

CachedAnimationCurve::CachedAnimationCurve(const Engine::Curve& curve, int resolution) {
    // At least two samples, because the constructor divides by the count less one and Evaluate
    // reads a pair.
    samples_.resize(static_cast<size_t>(std::max(resolution, 2)));
    float last = static_cast<float>(samples_.size() - 1);
    for (size_t i = 0; i < samples_.size(); ++i) samples_[i] = curve.Evaluate(static_cast<float>(i) / last);
}

float CachedAnimationCurve::Evaluate(float t) const {
    if (t <= 0) return samples_.front();
    if (t >= 1) return samples_.back();
    float x = t * static_cast<float>(samples_.size() - 1);
    auto i = static_cast<size_t>(x);
    // With 5 samples and t = 0.3, x is 1.2: a fifth of the way from sample 1 to sample 2. The
    // checks above keep i + 1 in range.
    return samples_[i] + (x - static_cast<float>(i)) * (samples_[i + 1] - samples_[i]);
}

}  // namespace Infrastructure
