/*
 * Carries a tween from play to its end and back to its pool. Play hands it to BroTweenService,
 * whose tick moves the time and calls Finish; Kill, Complete and Stop cut it short. ReleaseToPool
 * raises the generation, and a BroTweenSafe compares that number with its own, so a handle to an
 * earlier life finds no tween. Callbacks and resumed awaiters may end or replay the tween, so the
 * order of steps in Finish and ReleaseToPool matters.
 */
#include "quarrow/toolkit/tweens/BroTweenBase.h"

#include "engine/base/Log.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"
#include "quarrow/toolkit/tweens/TweenPools.h"

namespace Infrastructure {

template <class... Args>
void TweenCallback<Args...>::Report(const std::exception_ptr& error) {
    Engine::Log::Exception("[BroTween] a callback failed", error);
}
// Report is defined outside the header, so an argument list without a line here would fail to
// link.
template class TweenCallback<>;
template class TweenCallback<float>;
template class TweenCallback<int>;

BroTweenBase& BroTweenBase::SetEase(Ease ease) {
    ease_ = ease;
    return *this;
}
BroTweenBase& BroTweenBase::SetEase(const Engine::Curve& curve) {
    easeCurve_ = curve;
    ease_ = Ease::Custom;
    return *this;
}
BroTweenBase& BroTweenBase::WithDelay(float seconds) {
    delay_ = seconds;
    return *this;
}
BroTweenBase& BroTweenBase::SetUpdate(bool isUnscaled) {
    isUnscaled_ = isUnscaled;
    return *this;
}
BroTweenBase& BroTweenBase::SetAutoKill(bool isAutoKill) {
    isAutoKill_ = isAutoKill;
    return *this;
}
BroTweenBase& BroTweenBase::SetPlayBackwards(bool isBackwards) {
    isBackwards_ = isBackwards;
    return *this;
}
BroTweenBase& BroTweenBase::SetDuration(float seconds) {
    // GetProgress divides by the duration, so zero or less becomes 0.001 s.
    duration_ = seconds > 0 ? seconds : MinThreshold;
    return *this;
}
BroTweenBase& BroTweenBase::SetLiveBetweenScenes(bool isLive) {
    isLiveBetweenScenes_ = isLive;
    return *this;
}

BroTweenSafe BroTweenBase::Play() {
    BroTweenService::I()->TryPlay(*this);
    return *this;
}

float BroTweenBase::Eased(float t) const {
    // Time is turned before easing, so the same curve runs in reverse: with InQuad, 0.25 becomes
    // 0.75 and gives 0.5625.
    if (isBackwards_) t = 1 - t;
    return ease_ == Ease::Custom ? easeCurve_.Evaluate(t) : StandardEasing::Evaluate(t, ease_);
}

bool BroTweenBase::TryReset() {
    if (isInPool_) return false;
    currentTime_ = 0;
    isCompleted_ = false;
    return true;
}

bool BroTweenBase::TrySetProcessing() {
    // The current time is left alone, which lets a paused tween go on from where it stood.
    if (isProcessing_ || isInPool_) return false;
    isProcessing_ = true;
    isCompleted_ = false;
    return true;
}

// A callback may end this tween, and take it from the pool again for something else: code that calls one goes
// on only while the generation is the same.

void BroTweenBase::Finish(bool withCallback, bool forceLastTick) {
    // isCompleted_ also stops a second Finish from inside the callback.
    if (isInPool_ || isCompleted_) return;
    const int32_t life = generation_;
    currentTime_ = duration_;
    if (forceLastTick) OnTick(0);
    if (generation_ != life || isCompleted_) return;
    // Set before the callback, so that it can play the tween again: TrySetProcessing refuses one
    // that is still processing.
    isCompleted_ = true;
    isProcessing_ = false;
    if (withCallback && onComplete_) {
        // Moved out while it runs, since releasing the tween or setting another callback would
        // otherwise destroy the running function. It goes back below unless a new one was set,
        // ready for the next play.
        TweenCallback<> callback = std::exchange(onComplete_, {});
        callback();
        if (generation_ != life) return;
        if (!onComplete_) onComplete_ = std::move(callback);
    }
    ResumeAwaiters();
    // A callback may have played it again.
    if (generation_ == life && isAutoKill_ && !isProcessing_) ReleaseToPool();
}

void BroTweenBase::Kill(bool withCallback) {
    const int32_t life = generation_;
    Finish(withCallback, false);
    // Unlike Finish, this also releases a tween without auto-kill, and one that had already
    // completed.
    if (generation_ == life) ReleaseToPool();
}

void BroTweenBase::Stop() {
    if (isInPool_ || isCompleted_) return;
    // Without auto-kill the time stays and awaiters keep waiting.
    isProcessing_ = false;
    if (isAutoKill_) ReleaseToPool();
}

void BroTweenBase::ReleaseToPool() {
    if (isInPool_) return;
    isInPool_ = true;
    // From here on the handles made before are stale, even while the steps below still run.
    ++generation_;
    isProcessing_ = isCompleted_ = isUnscaled_ = isBackwards_ = isLiveBetweenScenes_ = false;
    isAutoKill_ = true;
    duration_ = currentTime_ = delay_ = 0;
    ease_ = Ease::Default;
    onComplete_ = {};
    OnReturnToPool();
    pool_->Release(*this);
    // Comes last, because a resumed awaiter may take this same tween from the pool and set it up
    // anew.
    ResumeAwaiters();
}

BroTweenSafe::BroTweenSafe(BroTweenBase& tween) : tween_(tween), generation_(tween.Generation()) {}

BroTweenBase* BroTweenSafe::Get() const {
    BroTweenBase* tween = tween_.Get();
    // A handle made at generation 4 finds 5 after one release and gives null.
    return tween && tween->Generation() == generation_ ? tween : nullptr;
}

bool BroTweenSafe::operator==(const BroTweenSafe& other) const {
    return tween_ && tween_ == other.tween_ && generation_ == other.generation_;
}

bool BroTweenSafe::IsPlaying() const {
    BroTweenBase* tween = Get();
    return tween && tween->IsProcessing();
}
void BroTweenSafe::Play() const {
    if (BroTweenBase* tween = Get()) {
        BroTweenService::I()->TryPlay(*tween);
    } else {
        Engine::Log::Warning("[BroTween]. Can't play invalid tween");
    }
}
bool BroTweenSafe::TryPlay() const {
    return TryRewind() && BroTweenService::I()->TryPlay(*Get());
}
bool BroTweenSafe::TryRewind() const {
    BroTweenBase* tween = Get();
    return tween && tween->TryReset();
}
void BroTweenSafe::Kill(bool withCallback) {
    // Emptied first: a callback may put a new tween here.
    BroTweenSafe killed = std::exchange(*this, {});
    if (BroTweenBase* tween = killed.Get()) tween->Kill(withCallback);
}
void BroTweenSafe::Complete(bool withCallback) const {
    if (IsPlaying()) Get()->Complete(withCallback);
}
void BroTweenSafe::Stop() const {
    if (IsPlaying()) Get()->Stop();
}
void BroTweenSafe::SetUpdate(bool isUnscaled) const {
    if (BroTweenBase* tween = Get()) tween->SetUpdate(isUnscaled);
}
void BroTweenSafe::SetAutoKill(bool isAutoKill) const {
    if (BroTweenBase* tween = Get()) tween->SetAutoKill(isAutoKill);
}
void BroTweenSafe::SetEase(Ease ease) const {
    if (BroTweenBase* tween = Get()) tween->SetEase(ease);
}
void BroTweenSafe::SetEase(const Engine::Curve& curve) const {
    if (BroTweenBase* tween = Get()) tween->SetEase(curve);
}
void BroTweenSafe::WithDelay(float seconds) const {
    if (BroTweenBase* tween = Get()) tween->WithDelay(seconds);
}
void BroTweenSafe::SetPlayBackwards(bool isBackwards) const {
    if (BroTweenBase* tween = Get()) tween->SetPlayBackwards(isBackwards);
}
void BroTweenSafe::SetLiveBetweenScenes(bool isLive) const {
    if (BroTweenBase* tween = Get()) tween->SetLiveBetweenScenes(isLive);
}

}  // namespace Infrastructure
