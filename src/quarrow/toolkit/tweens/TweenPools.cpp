#include "quarrow/toolkit/tweens/TweenPools.h"

namespace Infrastructure {

// As many as a busy screen plays at once.
BroPoolRegistry::BroPoolRegistry() {
    std::get<BroPool<ValueTween>>(pools_).Prewarm(500);
    std::get<BroPool<FloatTween>>(pools_).Prewarm(10);
    std::get<BroPool<BroCallback>>(pools_).Prewarm(30);
    std::get<BroPool<BroSequence>>(pools_).Prewarm(30);
}

ValueTween& ValueTween::SetParams(const TweenedValue& value, void* target, const Engine::Referable& life,
                                  Engine::Vec4 from, Engine::Vec4 to, float duration) {
    value_ = &value;
    target_ = target;
    life_ = life;
    bool isShare = value.limit == TweenedValue::IsShare;
    from_ = isShare ? glm::clamp(from, 0.0f, 1.0f) : from;
    to_ = isShare ? glm::clamp(to, 0.0f, 1.0f) : to;
    SetDuration(duration);
    return *this;
}

void ValueTween::OnTick(float) {
    if (!life_) return Kill(false);
    float p = GetProgress();
    if (value_->limit != TweenedValue::Swings) p = std::clamp(p, 0.0f, 1.0f);
    value_->write(target_, from_ + (to_ - from_) * p);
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
        T value = static_cast<T>(std::floor(p * static_cast<float>(to_ - from_) + static_cast<float>(from_)));
        if (std::exchange(current_, value) == value) return;
    } else {
        current_ = from_ + p * (to_ - from_);
    }
    // The setter may end this tween, which must not take the function away under its feet.
    const int32_t life = Generation();
    TweenCallback<T> setter = std::move(setter_);
    setter(current_);
    if (Generation() == life) setter_ = std::move(setter);
}
template class SetterTween<float>;
template class SetterTween<int>;

}  // namespace Infrastructure
