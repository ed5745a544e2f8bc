// The tweens that wait to be used, one pool a kind, and the few kinds themselves. Only the factory and the
// runner see them; everybody else knows a tween as a BroTweenBase.
#pragma once

#include <deque>
#include <tuple>
#include <vector>

#include "engine/base/Math.h"
#include "quarrow/toolkit/tweens/BroSequence.h"

namespace Infrastructure {

class IBroPool {
public:
    virtual ~IBroPool() = default;
    virtual void Release(BroTweenBase& tween) = 0;
};

// Hands out any number; what comes back is used first.
template <class T>
class BroPool final : public IBroPool {
public:
    T& Get() {
        if (inactive_.empty()) Make();
        T& tween = *inactive_.back();
        inactive_.pop_back();
        tween.isInPool_ = false;
        return tween;
    }
    void Release(BroTweenBase& tween) override { inactive_.push_back(static_cast<T*>(&tween)); }
    void Prewarm(size_t count) {
        while (all_.size() < count) Make();
    }

private:
    void Make() {
        T& tween = all_.emplace_back();
        tween.pool_ = this;
        tween.isInPool_ = true;
        inactive_.push_back(&tween);
    }

    std::deque<T> all_;
    std::vector<T*> inactive_;
};

// Changes nothing; its callback is the point of it.
class BroCallback final : public BroTweenBase {
public:
    // Zero is kept: the callback of a sequence runs when the sequence reaches it.
    BroTweenBase& SetDuration(float seconds) {
        duration_ = seconds;
        return *this;
    }

private:
    void OnTick(float) override {}
    void OnReturnToPool() override {}
};

// How one property of one kind of target is read and written, as up to four numbers.
struct TweenedValue {
    enum Limit : uint8_t { Swings, StaysBetween, IsShare };

    Engine::Vec4 (*read)(const void* target);
    void (*write)(void* target, const Engine::Vec4& value);
    Limit limit;  // whether an ease may carry it beyond its ends, and whether those lie from 0 to 1
};

// Drives a property from one value to another.
class ValueTween final : public BroTweenBase {
public:
    ValueTween& SetParams(const TweenedValue& value, void* target, const Engine::Referable& life,
                          Engine::Vec4 from, Engine::Vec4 to, float duration);

private:
    void OnTick(float dt) override;
    void OnReturnToPool() override { life_ = nullptr; }

    const TweenedValue* value_ = nullptr;
    void* target_ = nullptr;
    Engine::Ref<const Engine::Referable> life_;
    Engine::Vec4 from_{0}, to_{0};
};

// Hands numbers to a function: floats at every tick, whole numbers when they change.
template <class T>
class SetterTween final : public BroTweenBase {
public:
    SetterTween& SetParams(TweenCallback<T> setter, T from, T to, float duration);

private:
    void OnTick(float dt) override;
    void OnReturnToPool() override { setter_ = {}; }

    T from_{}, to_{}, current_{};
    TweenCallback<T> setter_;
};
using FloatTween = SetterTween<float>;
using IntTween = SetterTween<int>;

class BroPoolRegistry {
public:
    BroPoolRegistry();
    template <class T>
    T& Get() {
        return std::get<BroPool<T>>(pools_).Get();
    }

private:
    std::tuple<BroPool<ValueTween>, BroPool<FloatTween>, BroPool<IntTween>, BroPool<BroCallback>,
               BroPool<BroSequence>, BroPool<BroSequenceLoop>>
        pools_;
};

// Those of the runner; throws before it was initialised.
BroPoolRegistry& TweenPools();

}  // namespace Infrastructure
