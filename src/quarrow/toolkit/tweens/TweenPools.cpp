/*
 * Computes what a running tween writes: a value between two ends, a value along a list of steps,
 * or a number handed to a function. SetParams fills a tween taken from a pool, OnTick runs while
 * it plays, and OnReturnToPool drops the target or function, while step lists and curves keep
 * their memory for the next use.
 */
#include "quarrow/toolkit/tweens/TweenPools.h"

namespace Infrastructure {

using Engine::Vec4;

// As many as a busy screen plays at once.
BroPoolRegistry::BroPoolRegistry() {
    std::get<BroPool<ValueTween>>(pools_).Prewarm(500);
    std::get<BroPool<FloatTween>>(pools_).Prewarm(10);
    std::get<BroPool<BroCallback>>(pools_).Prewarm(30);
    std::get<BroPool<BroSequence>>(pools_).Prewarm(30);
}

ValueTween& ValueTween::SetParams(TweenTarget target, Vec4 from, Vec4 to, float duration) {
    target_ = std::move(target);
    bool isShare = target_.value->nature == TweenedValue::IsShare;
    from_ = isShare ? glm::clamp(from, 0.0f, 1.0f) : from;
    // Negating the four numbers of a rotation leaves the same rotation, so the end can be flipped
    // to the side of the start.
    to_ = isShare ? glm::clamp(to, 0.0f, 1.0f) : target_.value->EndNear(from, to);
    SetDuration(duration);
    return *this;
}

ValueTween& ValueTween::Along(const Engine::Curve& curve) {
    curve_ = curve;
    hasCurve_ = true;
    return *this;
}

void ValueTween::OnReturnToPool() {
    target_ = {};
    hasCurve_ = false;
}

void ValueTween::OnTick(float) {
    // A target that has gone ends the tween without its callback.
    if (!target_.life) return Kill(false);
    float p = GetProgress();
    TweenedValue::Nature nature = target_.value->nature;
    if (nature == TweenedValue::StaysBetween || nature == TweenedValue::IsShare)
        p = std::clamp(p, 0.0f, 1.0f);
    // Follows the clamp, so the curve itself may still lead beyond the ends.
    if (hasCurve_) p = curve_.Evaluate(p);
    target_.Write(from_ + (to_ - from_) * p);
}

StepTween& StepTween::SetParams(TweenTarget target) {
    target_ = std::move(target);
    float duration = 0;
    for (const VectorStep& step : steps_) duration += step.duration;
    SetDuration(duration);
    return *this;
}

Vec4 StepTween::EndOf(const VectorStep& step) const {
    if (target_.value->nature != TweenedValue::IsRotation) return Vec4(step.target, 0);
    Engine::Quat end = Engine::FromEuler(step.target);
    return {end.x, end.y, end.z, end.w};
}

void StepTween::OnTick(float dt) {
    if (!target_.life) return Kill(false);
    if (IsTimeComplete()) return;
    const VectorStep& step = steps_[IsPlayBackwards() ? steps_.size() - 1 - done_ : done_];
    // Zero marks the beginning of a step; the start is read only now, after earlier steps have
    // moved the target.
    if (stepTime_ == 0) {
        from_ = target_.Read();
        to_ = target_.value->EndNear(from_, EndOf(step));
    }
    stepTime_ += dt;
    float t = step.duration > 0 ? std::min(stepTime_ / step.duration, 1.0f) : 1;
    target_.Write(from_ + (to_ - from_) * Eased(t));
    if (t < 1) return;
    ++done_;
    // Time beyond the step's end is dropped: a 0.05 s step under a 0.0625 s tick loses 0.0125 s,
    // so the whole may outlast the sum of the steps.
    stepTime_ = 0;
}

bool StepTween::TryReset() {
    done_ = 0;
    stepTime_ = 0;
    return !steps_.empty() && BroTweenBase::TryReset();
}

void StepTween::Complete(bool withCallback) {
    if (IsInPool() || IsCompleted()) return;
    if (target_.life && !IsTimeComplete() && !IsPlayBackwards()) target_.Write(EndOf(steps_.back()));
    done_ = steps_.size();
    Finish(withCallback, false);
}

void StepTween::OnReturnToPool() {
    target_ = {};
    steps_.clear();
    done_ = 0;
    stepTime_ = 0;
}

template <class T>
SetterTween<T>& SetterTween<T>::SetParams(TweenCallback<T> setter, T from, T to, float duration) {
    setter_ = std::move(setter);
    from_ = from;
    to_ = to;
    current_ = T(-1);
    SetDuration(duration);
    return *this;
}

template <class T>
void SetterTween<T>::OnTick(float) {
    float p = GetProgress();
    if constexpr (std::is_integral_v<T>) {
        p = std::clamp(p, 0.0f, 1.0f);
        // From 0 to 3, progress 0.5 gives floor(1.5) = 1, and 3 comes only at the very end.
        T value = static_cast<T>(std::floor(p * static_cast<float>(to_ - from_) + static_cast<float>(from_)));
        if (std::exchange(current_, value) == value) return;
    } else {
        current_ = from_ + p * (to_ - from_);
    }
    // The setter may end this tween, which must not take the function away under its feet.
    const int32_t life = Generation();
    TweenCallback<T> setter = std::move(setter_);
    setter(current_);
    // A new generation means the object has left this use, and perhaps holds another's setter
    // already.
    if (Generation() == life) setter_ = std::move(setter);
}
template class SetterTween<float>;
template class SetterTween<int>;

}  // namespace Infrastructure
