// What every animation has in common: its time, its settings, its end. Tweens come from the factory BroTween,
// are set up in a chain and played; from then on their owner keeps the handle that Play returns.
//
//     pop_ = BroTween::Scale(icon, Vec3(1), 0.3f)
//                .SetEase(Ease::OutBack)
//                .OnComplete(*this, [this] { ShowNext(); })
//                .Play();
//
// A callback given with an owner is left out once the owner has gone: a component always gives itself. A
// tween whose target has gone ends quietly, without its callback.
#pragma once

#include <functional>

#include "engine/base/Handle.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/toolkit/tweens/Easing.h"

namespace Infrastructure {

class IBroPool;

// A function to call, which may belong to something that can go. What it throws is logged.
template <class... Args>
class TweenCallback {
public:
    TweenCallback() = default;
    template <std::invocable<Args...> F>
    TweenCallback(F call) : call_(std::move(call)) {}
    TweenCallback(const Engine::Referable& owner, std::function<void(Args...)> call)
        : call_(std::move(call)), owner_(owner), hasOwner_(true) {}

    explicit operator bool() const { return static_cast<bool>(call_); }
    void operator()(Args... args) const {
        if (!call_ || (hasOwner_ && !owner_)) return;
        try {
            call_(args...);
        } catch (...) {
            Report(std::current_exception());
        }
    }

private:
    static void Report(const std::exception_ptr& error);

    std::function<void(Args...)> call_;
    Engine::Ref<const Engine::Referable> owner_;
    bool hasOwner_ = false;
};

class BroTweenBase : public Engine::Referable {
public:
    static constexpr float MinThreshold = 0.001f;  // the shortest duration

    BroTweenBase() = default;
    BroTweenBase(const BroTweenBase&) = delete;
    BroTweenBase& operator=(const BroTweenBase&) = delete;
    virtual ~BroTweenBase();

    BroTweenBase& SetEase(Ease ease);
    BroTweenBase& SetEase(const Engine::Curve& curve);
    // Seconds before anything changes. The progress counts from the start all the same: a tween of 1 s with a
    // delay of 0.4 s begins at 40 %, so give a delayed tween a duration that includes the delay.
    BroTweenBase& WithDelay(float seconds);
    // Unscaled time goes on while the game is paused. Set it before playing.
    BroTweenBase& SetUpdate(bool isUnscaled);
    // On at first: the tween is used for others as soon as it ends. Off: it can be played again through its
    // handle.
    BroTweenBase& SetAutoKill(bool isAutoKill);
    BroTweenBase& SetPlayBackwards(bool isBackwards);
    // Another length, for one that plays again and again; its time and settings stay.
    BroTweenBase& SetDuration(float seconds);
    // A scene switch jumps every other tween to its end.
    BroTweenBase& SetLiveBetweenScenes(bool isLive);
    // (callback) or (owner, callback). Replaces the one that was set before.
    template <class... Callback>
    BroTweenBase& OnComplete(Callback&&... callback) {
        onComplete_ = TweenCallback<>(std::forward<Callback>(callback)...);
        return *this;
    }

    BroTweenSafe Play();
    BroTweenSafe ToSafe() { return *this; }

    float Duration() const { return duration_; }
    float Delay() const { return delay_; }
    float CurrentTime() const { return currentTime_; }
    bool IsPlayBackwards() const { return isBackwards_; }
    bool IsUnscaledDt() const { return isUnscaled_; }
    bool IsLiveBetweenScenes() const { return isLiveBetweenScenes_; }
    bool IsProcessing() const { return isProcessing_; }
    bool IsCompleted() const { return isCompleted_; }
    bool IsInPool() const { return isInPool_; }
    int32_t Generation() const { return generation_; }

    virtual bool IsTimeComplete() const { return currentTime_ >= duration_ + delay_; }
    // Jumps to the end.
    virtual void Complete(bool withCallback) { Finish(withCallback, true); }
    virtual void Stop();
    // Ends it where it stands.
    void Kill(bool withCallback);
    // Back to the beginning.
    virtual bool TryReset();

protected:
    friend class BroTweenService;
    friend class BroTweenAwaiter;
    friend class BroSequence;
    template <class T>
    friend class BroPool;

    // How far it is, eased: 0 to 1, and beyond where the ease swings.
    float GetProgress() const { return Eased(std::clamp(currentTime_ / duration_, 0.0f, 1.0f)); }
    // `t` from 0 to 1; turned round when playing backwards.
    float Eased(float t) const;

    // Playing begins; false when it has begun already.
    virtual bool TrySetProcessing();
    // Shows the value of the current time.
    virtual void OnTick(float dt) = 0;
    virtual void OnReturnToPool() = 0;

    void Tick(float dt) {
        currentTime_ += dt;
        if (currentTime_ >= delay_) OnTick(dt);
    }
    void Finish(bool withCallback, bool forceLastTick);
    void ReleaseToPool();
    void ResumeAwaiters();

    float duration_ = 0;
    float currentTime_ = 0;

private:
    enum Clock : uint8_t { Scaled, Unscaled, ClockCount };
    bool IsPlayingOn(Clock clock) const { return isProcessing_ && clock_ == clock; }

    float delay_ = 0;
    int32_t generation_ = 0;
    Ease ease_ = Ease::Default;
    Clock clock_ = Scaled;            // since it was last played
    bool isListed_[ClockCount] = {};  // in the runner's lists
    bool isUnscaled_ = false;
    bool isBackwards_ = false;
    bool isAutoKill_ = true;
    bool isLiveBetweenScenes_ = false;
    bool isProcessing_ = false;
    bool isCompleted_ = false;
    bool isInPool_ = false;
    IBroPool* pool_ = nullptr;
    BroTweenAwaiter* awaiters_ = nullptr;
    Engine::Curve easeCurve_;
    TweenCallback<> onComplete_;
};

}  // namespace Infrastructure
