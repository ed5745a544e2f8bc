// Completion<T>: a result that comes later, awaited by any number of tasks.
//
//     Completion<bool> answer;                       answer.SetResult(true);
//     bool yes = co_await answer.Wait(token);        answer.SetError(error);
//
// AsyncGate: a lock with one place, taken by waiting. WhenAll: several tasks as one.
#pragma once

#include <memory>
#include <variant>

#include "engine/tasks/TaskLoop.h"

namespace Engine {

template <class T = void>
class Completion {
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
    struct State;

public:
    Completion() : state_(std::make_shared<State>()) {}

    bool IsDone() const { return state_->value || state_->error; }
    // The first answer counts; each returns whether it was the first. Waiting tasks go on inside the call.
    bool SetResult(Value value = {}) {
        if (IsDone()) return false;
        state_->value.emplace(std::move(value));
        state_->ResumeAll();
        return true;
    }
    bool SetError(std::exception_ptr error) {
        if (IsDone()) return false;
        state_->error = std::move(error);
        state_->ResumeAll();
        return true;
    }

    // co_await calls this class's await_ready and await_resume. They hide those of Wait, which are not
    // virtual, and so can return a result.
    class [[nodiscard]] Awaiter final : public Engine::Wait {
    public:
        Awaiter(std::shared_ptr<State> state, CancellationToken token)
            : Engine::Wait(std::move(token)), state_(std::move(state)) {}
        ~Awaiter() override { std::erase(state_->waiting, this); }
        bool await_ready() const { return IsDone() || Engine::Wait::await_ready(); }
        bool IsOver(const FrameClock&) override { return IsDone(); }
        T await_resume() {
            if (!IsDone()) {
                Engine::Wait::await_resume();  // throws: only a cancellation ends the wait early
            } else if (frame_) {
                frame_->running = true;
            }
            if (state_->error) std::rethrow_exception(state_->error);
            if constexpr (!std::is_void_v<T>) return *state_->value;
        }

    private:
        friend State;
        bool IsDone() const { return state_->value || state_->error; }
        void Join() override {
            state_->waiting.push_back(this);
            if (token_.CanBeCancelled()) Engine::Wait::Join();  // the loop looks after the token
        }
        void Continue() { Resume(); }
        std::shared_ptr<State> state_;
    };

    Awaiter Wait(CancellationToken token = {}) const { return Awaiter(state_, std::move(token)); }

private:
    struct State : std::enable_shared_from_this<State> {
        std::optional<Value> value;
        std::exception_ptr error;
        std::vector<Awaiter*> waiting;

        void ResumeAll() {
            auto keep = this->shared_from_this();
            while (!waiting.empty()) {
                Awaiter* next = waiting.front();
                waiting.erase(waiting.begin());
                next->Continue();
            }
        }
    };
    std::shared_ptr<State> state_;
};

// One task at a time goes through; the others wait in the order in which they came.
//
//     auto pass = co_await gate.Enter(token);   // leaves when `pass` goes
class AsyncGate {
public:
    class [[nodiscard]] Pass {
    public:
        explicit Pass(std::shared_ptr<bool> taken) : taken_(std::move(taken)) {}
        Pass(Pass&&) = default;
        Pass& operator=(Pass&&) = default;
        ~Pass() {
            if (taken_) *taken_ = false;
        }

    private:
        std::shared_ptr<bool> taken_;
    };

    Task<Pass> Enter(CancellationToken token = {}) {
        token.ThrowIfCancelled();
        auto taken = taken_;
        co_await Until([&] { return !*taken; }, token);
        *taken = true;
        co_return Pass(taken);
    }

    // Whether entering now would have to wait.
    bool IsTaken() const { return *taken_; }

private:
    std::shared_ptr<bool> taken_ = std::make_shared<bool>(false);
};

// Ends when all have ended, or with the first error; the others then end where they wait.
Task<> WhenAll(std::vector<Task<>> tasks);

}  // namespace Engine
