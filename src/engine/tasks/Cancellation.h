// Asking running work to end. A source cancels, its tokens tell. Work that notices ends with
// OperationCancelled, which carries the token, so that callers can tell their own cancellation from another
// one.
#pragma once

#include <exception>
#include <functional>
#include <initializer_list>
#include <memory>

#include "engine/base/Event.h"

namespace Engine {

class CancellationToken {
public:
    // A token that is never cancelled.
    CancellationToken() = default;

    bool IsCancelled() const { return state_ && state_->cancelled; }
    bool CanBeCancelled() const { return state_ != nullptr; }
    void ThrowIfCancelled() const;
    // Runs at once when the token is cancelled, or now when it already is.
    [[nodiscard]] Subscription Register(std::function<void()> callback) const;
    bool operator==(const CancellationToken&) const = default;

private:
    friend class CancellationSource;
    struct State {
        bool cancelled = false;
        Event<> OnCancel;
    };
    explicit CancellationToken(std::shared_ptr<State> state) : state_(std::move(state)) {}
    std::shared_ptr<State> state_;
};

class OperationCancelled : public std::exception {
public:
    explicit OperationCancelled(CancellationToken token = {}) : token_(std::move(token)) {}
    const char* what() const noexcept override { return "The operation was cancelled."; }
    const CancellationToken& Token() const { return token_; }

private:
    CancellationToken token_;
};

class CancellationSource {
public:
    CancellationSource() : state_(std::make_shared<CancellationToken::State>()) {}
    // Cancelled with any of the given tokens, or on its own.
    CancellationSource(std::initializer_list<CancellationToken> linked);
    CancellationSource(CancellationSource&&) = default;
    CancellationSource& operator=(CancellationSource&&) = default;

    CancellationToken Token() const { return CancellationToken(state_); }
    bool IsCancelled() const { return state_->cancelled; }
    void Cancel() const { Cancel(state_); }
    // Cancels once that much unscaled time has passed, unless the source has gone by then.
    void CancelAfter(float seconds) const;

private:
    static void Cancel(const std::shared_ptr<CancellationToken::State>& state);
    std::shared_ptr<CancellationToken::State> state_;
    Subscriptions links_;
};

}  // namespace Engine
