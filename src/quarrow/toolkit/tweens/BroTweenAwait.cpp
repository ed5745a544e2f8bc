/*
 * Lets a coroutine wait for a tween. Waiting awaiters form a linked list that starts in the tween,
 * and ResumeAwaiters empties it when the tween finishes or returns to its pool. Cancelling takes
 * the same path: it ends the tween, and that end resumes the wait.
 */
#include "quarrow/toolkit/tweens/BroTweenAwait.h"

#include "quarrow/toolkit/tweens/BroTweenBase.h"

namespace Infrastructure {

BroTweenAwaiter BroTweenSafe::ToAwaitable(BroTweenCancelBehaviour onCancel,
                                          Engine::CancellationToken token) const {
    return BroTweenAwaiter(*this, onCancel, std::move(token));
}

bool BroTweenAwaiter::await_ready() {
    if (!tween_.IsPlaying()) {
        token_ = {};  // there was nothing to cancel
        return true;
    }
    if (!token_.IsCancelled()) return false;
    EndTween();
    return true;
}

void BroTweenAwaiter::Join() {
    // Joins at the tail, so waits resume in the order they began.
    link_ = &tween_.Get()->awaiters_;
    while (*link_) link_ = &(*link_)->next_;
    *link_ = this;
    if (token_.CanBeCancelled()) cancellation_ = token_.Register([this] { Cancel(); });
}

void BroTweenAwaiter::Unlink() {
    if (!link_) return;
    *link_ = next_;
    if (next_) next_->link_ = link_;
    link_ = nullptr;
    next_ = nullptr;
}

void BroTweenAwaiter::Cancel() {
    if (tween_.IsValid()) {
        EndTween();  // which resumes its awaiters
    } else {
        Resume();
    }
}

void BroTweenAwaiter::EndTween() {
    bool withCallback = onCancel_ == BroTweenCancelBehaviour::KillWithCallback ||
                        onCancel_ == BroTweenCancelBehaviour::CompleteWithCallback;
    bool completes = onCancel_ == BroTweenCancelBehaviour::Complete ||
                     onCancel_ == BroTweenCancelBehaviour::CompleteWithCallback;
    // Goes past the handle, whose Complete would skip a paused tween and whose Kill would empty
    // it.
    BroTweenBase& tween = *tween_.Get();
    completes ? tween.Complete(withCallback) : tween.Kill(withCallback);
}

void BroTweenBase::ResumeAwaiters() {
    // A wait that begins from now on is for the next play.
    BroTweenAwaiter* waiting = std::exchange(awaiters_, nullptr);
    // The first link now points at the local head, so an awaiter destroyed by another's resume
    // still takes itself out of this loop.
    if (waiting) waiting->link_ = &waiting;
    while (waiting) {
        BroTweenAwaiter& next = *waiting;
        next.Unlink();
        next.Resume();
    }
}

BroTweenBase::~BroTweenBase() {
    // Resumes nobody; the awaiters only forget a list head that is about to vanish.
    for (BroTweenAwaiter* awaiter = awaiters_; awaiter; awaiter = awaiter->next_) awaiter->link_ = nullptr;
}

BroTweenAwaiter PlayOut(BroTweenBase& tween, Engine::CancellationToken token) {
    return tween.SetUpdate(true).Play().ToAwaitable(BroTweenCancelBehaviour::CompleteWithCallback,
                                                    std::move(token));
}

}  // namespace Infrastructure
