// Task<T>: work that can wait. A task runs inside the call up to its first real wait, goes straight on when
// what it awaits is already complete, and always continues on the main thread.
//
//     Task<> Greet(CancellationToken token) {
//         co_await Seconds(0.5f, token);
//         co_await popups.OpenAsync<GreetingPopup>(token);
//     }
//
// The holder of a Task owns the work: await it, or hand it to a TaskScope, which reports what it throws.
// Dropping an unfinished task ends the work where it waits, and its local objects are destroyed.
// An error passes on to the awaiting task as the same object.
#pragma once

#include <coroutine>
#include <exception>
#include <optional>
#include <utility>

namespace Engine {

template <class T = void>
class Task;

void ReportUnobserved(const std::exception_ptr& error);

// What the frame of every task knows of itself. `running` tells whether it stands on the stack just now: such
// a frame can't be destroyed, and does it itself at its next wait.
struct TaskFrame {
    std::coroutine_handle<> continuation;
    std::exception_ptr error;
    bool running = true;
    bool abandoned = false;

    // Every await_suspend goes through here and returns what this returns.
    template <class Promise>
    static std::coroutine_handle<> Suspend(std::coroutine_handle<Promise> self) {
        TaskFrame& frame = self.promise();
        frame.running = false;
        if (frame.abandoned) self.destroy();
        return std::noop_coroutine();
    }

    struct FinalWait {
        bool await_ready() const noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> self) const noexcept {
            TaskFrame& frame = self.promise();
            frame.running = false;
            if (frame.abandoned) {
                if (frame.error) ReportUnobserved(frame.error);
                self.destroy();
                return std::noop_coroutine();
            }
            return frame.continuation ? frame.continuation : std::noop_coroutine();
        }
        void await_resume() const noexcept {}
    };

    std::suspend_never initial_suspend() const noexcept { return {}; }
    FinalWait final_suspend() const noexcept { return {}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }
};

template <class T>
struct TaskPromise : TaskFrame {
    std::optional<T> value;
    Task<T> get_return_object();
    template <class U>
    void return_value(U&& result) {
        value.emplace(std::forward<U>(result));
    }
    T Take() { return std::move(*value); }
};

template <>
struct TaskPromise<void> : TaskFrame {
    Task<void> get_return_object();
    void return_void() const noexcept {}
    void Take() const noexcept {}
};

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = TaskPromise<T>;

    Task() = default;
    Task(Task&& other) noexcept : frame_(std::exchange(other.frame_, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(frame_, other.frame_);
        return *this;
    }
    ~Task() { Drop(); }

    // True for an empty task too: there is nothing left to wait for.
    bool IsDone() const { return !frame_ || frame_.done(); }

    auto operator co_await() && noexcept { return Awaiter{frame_}; }
    auto operator co_await() & noexcept { return Awaiter{frame_}; }

    // The result of a finished task, or its error thrown.
    T Result() { return Awaiter{frame_}.TakeResult(); }

private:
    friend promise_type;
    using Frame = std::coroutine_handle<promise_type>;
    explicit Task(Frame frame) : frame_(frame) {}

    struct Awaiter {
        Frame awaited;
        TaskFrame* waiting = nullptr;

        bool await_ready() const noexcept { return !awaited || awaited.done(); }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> caller) noexcept {
            waiting = &caller.promise();
            awaited.promise().continuation = caller;
            return TaskFrame::Suspend(caller);
        }
        T await_resume() {
            if (waiting) waiting->running = true;
            return TakeResult();
        }
        T TakeResult() {
            if (!awaited) {
                if constexpr (std::is_void_v<T>) return;
                throw std::logic_error("awaited an empty task");
            } else {
                if (awaited.promise().error)
                    std::rethrow_exception(std::exchange(awaited.promise().error, nullptr));
                return awaited.promise().Take();
            }
        }
    };

    void Drop() {
        Frame frame = std::exchange(frame_, nullptr);
        if (!frame) return;
        TaskFrame& state = frame.promise();
        if (frame.done()) {
            if (state.error) ReportUnobserved(state.error);
            frame.destroy();
        } else if (state.running) {
            state.abandoned = true;
            state.continuation = nullptr;
        } else {
            frame.destroy();
        }
    }

    Frame frame_;
};

template <class T>
Task<T> TaskPromise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}
inline Task<void> TaskPromise<void>::get_return_object() {
    return Task<void>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}

}  // namespace Engine
