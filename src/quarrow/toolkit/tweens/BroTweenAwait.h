// Waiting for an animation:
//
//     co_await fade.ToAwaitable(BroTweenCancelBehaviour::Kill, token);
//
// goes on when the tween ends in any way, and at once when it is not playing. Cancelling the token
// deals with the tween as asked and ends the wait with OperationCancelled, both inside the call that cancels.
#pragma once

#include "engine/tasks/TaskLoop.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {

// What happens to the tween when the token is cancelled.
enum class BroTweenCancelBehaviour : int32_t {
    Kill = 0,
    KillWithCallback = 1,
    Complete = 2,
    CompleteWithCallback = 3
};

class [[nodiscard]] BroTweenAwaiter final : public Engine::Wait {
public:
    BroTweenAwaiter(BroTweenSafe tween, BroTweenCancelBehaviour onCancel, Engine::CancellationToken token)
        : Wait(std::move(token)), tween_(std::move(tween)), onCancel_(onCancel) {}
    ~BroTweenAwaiter() override { Unlink(); }

    bool await_ready();
    bool IsOver(const Engine::FrameClock&) override { return false; }

private:
    friend class BroTweenBase;
    void Join() override;
    void Unlink();
    void EndTween();
    void Cancel();

    BroTweenSafe tween_;
    BroTweenCancelBehaviour onCancel_;
    Engine::Subscription cancellation_;
    // In the tween's list of awaiters.
    BroTweenAwaiter* next_ = nullptr;
    BroTweenAwaiter** link_ = nullptr;
};

// Plays it in real time. A caller that stops waiting finds everything as the tween would have left it.
BroTweenAwaiter PlayOut(BroTweenBase& tween, Engine::CancellationToken token = {});

}  // namespace Infrastructure
