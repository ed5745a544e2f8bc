// The handle that owners keep to a running animation. Tweens are used again as soon as they end: a handle to
// one that has ended does nothing and returns false, even when the same object plays for another owner.
//
//     fade_.Kill();
//     fade_ = BroTween::FadeCanvasGroup(group, 0, 0.2f).Play();
#pragma once

#include "engine/base/Handle.h"
#include "quarrow/toolkit/tweens/Easing.h"

namespace Engine {
class CancellationToken;
}

namespace Infrastructure {

class BroTweenBase;
class BroTweenAwaiter;
enum class BroTweenCancelBehaviour : int32_t;

class BroTweenSafe {
public:
    BroTweenSafe() = default;
    BroTweenSafe(BroTweenBase& tween);

    bool IsValid() const { return Get() != nullptr; }
    bool IsPlaying() const;

    // Starts or goes on from where it stands.
    void Play() const;
    // Starts from the beginning. False when there is nothing to play any more, or when it is playing: then it
    // only goes back to its beginning.
    bool TryPlay() const;
    bool TryRewind() const;

    // Ends it where it stands and empties the handle.
    void Kill(bool withCallback = false);
    // Jumps to the end.
    void Complete(bool withCallback = true) const;
    // Pauses a tween without auto-kill, ends others. No callback runs.
    void Stop() const;

    void SetUpdate(bool isUnscaled) const;
    void SetAutoKill(bool isAutoKill) const;
    void SetEase(Ease ease) const;
    void SetEase(const Engine::Curve& curve) const;
    void WithDelay(float seconds) const;
    void SetPlayBackwards(bool isBackwards) const;
    void SetLiveBetweenScenes(bool isLive) const;

    // `co_await fade_.ToAwaitable(...)`, see BroTweenAwait.h.
    BroTweenAwaiter ToAwaitable(BroTweenCancelBehaviour onCancel, Engine::CancellationToken token) const;

    // The tween while it is still the one that the handle was made for.
    BroTweenBase* Get() const;
    // Two empty handles are not equal: they refer to nothing.
    bool operator==(const BroTweenSafe& other) const;

private:
    Engine::Ref<BroTweenBase> tween_;
    int32_t generation_ = -1;
};

}  // namespace Infrastructure
