// The tweens that wait to be used, one pool a kind, and the few kinds themselves. Only the factory and the
// runner see them; all other code knows a tween as a BroTweenBase.
#pragma once

#include <deque>
#include <tuple>
#include <vector>

#include "engine/base/Math.h"
#include "quarrow/toolkit/tweens/BroSequence.h"
#include "quarrow/toolkit/tweens/VectorSteps.h"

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

// Changes nothing and takes no time; its callback is the point of it.
class BroCallback final : public BroTweenBase {
    void OnTick(float) override {}
    void OnReturnToPool() override {}
};

// How one property of one kind of target is read and written, as up to four numbers.
struct TweenedValue {
    enum Nature : uint8_t {
        Swings,        // an ease may carry it beyond its ends
        StaysBetween,  // it may not
        IsShare,       // nor do the ends themselves lie outside 0 to 1
        IsRotation,    // swings, the shorter way round
    };

    Engine::Vec4 (*read)(const void* target);
    void (*write)(void* target, const Engine::Vec4& value);
    Nature nature;

    // Of a rotation's two forms, the one on this side is the shorter way.
    Engine::Vec4 EndNear(const Engine::Vec4& from, const Engine::Vec4& to) const {
        return nature == IsRotation && glm::dot(from, to) < 0 ? -to : to;
    }
};

// What a tween drives: a property of something that may go.
struct TweenTarget {
    const TweenedValue* value = nullptr;
    void* object = nullptr;
    Engine::Ref<const Engine::Referable> life;

    Engine::Vec4 Read() const { return value->read(object); }
    void Write(const Engine::Vec4& numbers) const { value->write(object, numbers); }
};

// Drives a property from one value to another.
class ValueTween final : public BroTweenBase {
public:
    ValueTween& SetParams(TweenTarget target, Engine::Vec4 from, Engine::Vec4 to, float duration);
    // The way between the two; the ease says how fast it is walked.
    ValueTween& Along(const Engine::Curve& curve);

private:
    void OnTick(float dt) override;
    void OnReturnToPool() override;

    TweenTarget target_;
    Engine::Vec4 from_{0}, to_{0};
    bool hasCurve_ = false;
    Engine::Curve curve_;  // keeps its memory from use to use
};

// Drives a property through a list of steps, each from where the target stands by then. It ends with its last
// step.
class StepTween final : public BroTweenBase {
public:
    // To be filled before SetParams; it keeps its memory from use to use.
    std::vector<VectorStep>& Steps() { return steps_; }
    StepTween& SetParams(TweenTarget target);

    bool IsTimeComplete() const override { return done_ >= steps_.size(); }
    bool TryReset() override;
    // Played forwards it leaves the target where the last step ends.
    void Complete(bool withCallback) override;

private:
    void OnTick(float dt) override;
    void OnReturnToPool() override;
    Engine::Vec4 EndOf(const VectorStep& step) const;

    TweenTarget target_;
    std::vector<VectorStep> steps_;
    Engine::Vec4 from_{0}, to_{0};
    size_t done_ = 0;
    float stepTime_ = 0;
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
    std::tuple<BroPool<ValueTween>, BroPool<StepTween>, BroPool<FloatTween>, BroPool<IntTween>,
               BroPool<BroCallback>, BroPool<BroSequence>, BroPool<BroSequenceLoop>>
        pools_;
};

// Those of the runner; throws before it was initialised.
BroPoolRegistry& TweenPools();

}  // namespace Infrastructure
