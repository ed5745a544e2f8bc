// Goes on with tasks when what they wait for is there. One loop runs at a time; the game loop ticks it.
//
//     co_await NextFrame(token);
//     co_await Seconds(0.3f, token);          // of game time; UnscaledSeconds in menus and the load screen
//     co_await Until([&] { return done; }, token);
//     co_await Until([&] { return done; }, 3, token);   // for three unscaled seconds at most
//
// A cancelled wait ends with OperationCancelled at the next tick. Everything runs on the main thread; other
// threads hand their results over with Post.
#pragma once

#include <coroutine>
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/FrameClock.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {

// The base of every wait: it lives in the frame of the task that waits, and leaves the loop when that frame
// goes.
class Wait {
public:
    explicit Wait(CancellationToken token) : token_(std::move(token)) {}
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;
    virtual ~Wait();

    // Tested once a tick, from the frame after the one in which the wait began: that frame's time, which may
    // be a whole absence, was over by then.
    virtual bool IsOver(const FrameClock& clock) = 0;

    bool await_ready() const noexcept { return token_.IsCancelled(); }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> self) {
        frame_ = &self.promise();
        self_ = self;
        Join();
        return TaskFrame::Suspend(self);
    }
    void await_resume() {
        if (frame_) frame_->running = true;
        token_.ThrowIfCancelled();
    }

protected:
    friend class TaskLoop;
    virtual void Join();
    void JoinEndOfFrame();
    // Goes on with the waiting task at once.
    void Resume() {
        Leave();
        self_.resume();
    }
    void Leave();

    CancellationToken token_;
    std::vector<Wait*>* list_ = nullptr;
    size_t index_ = 0;
    int64_t firstFrame_ = 0;
    TaskFrame* frame_ = nullptr;
    std::coroutine_handle<> self_;
};

class TaskLoop {
public:
    explicit TaskLoop(const FrameClock& clock);
    ~TaskLoop();
    TaskLoop(const TaskLoop&) = delete;
    TaskLoop& operator=(const TaskLoop&) = delete;

    // The loop made last that still lives.
    static TaskLoop& Current();

    const FrameClock& Clock() const { return clock_; }
    // Once a frame, before the components' updates.
    void Tick();
    void EndFrame();

    // Runs on the main thread at the next tick; may be called from every thread.
    void Post(std::function<void()> call);
    // Runs once that much unscaled time has passed.
    void CallAfter(float seconds, std::function<void()> call);

private:
    friend class Wait;
    void ResumeFinished(std::vector<Wait*>& waits);
    void RunPosted();

    struct Posted;
    struct Timer {
        double at;
        std::function<void()> call;
    };

    const FrameClock& clock_;
    TaskLoop* previous_;
    std::vector<Wait*> waits_;
    std::vector<Wait*> endOfFrame_;
    std::vector<Timer> timers_;
    std::unique_ptr<Posted> posted_;
};

class [[nodiscard]] Frames : public Wait {
public:
    explicit Frames(int count, CancellationToken token = {}) : Wait(std::move(token)), left_(count) {}
    bool IsOver(const FrameClock&) override { return --left_ <= 0; }

private:
    int left_;
};

class [[nodiscard]] NextFrame final : public Frames {
public:
    explicit NextFrame(CancellationToken token = {}) : Frames(1, std::move(token)) {}
};

class [[nodiscard]] EndOfFrame final : public Wait {
public:
    explicit EndOfFrame(CancellationToken token = {}) : Wait(std::move(token)) {}
    bool IsOver(const FrameClock&) override { return true; }

private:
    void Join() override { JoinEndOfFrame(); }
};

class [[nodiscard]] Seconds final : public Wait {
public:
    explicit Seconds(float seconds, CancellationToken token = {}) : Wait(std::move(token)), left_(seconds) {}
    bool IsOver(const FrameClock& clock) override { return (left_ -= clock.Delta()) <= 0; }

private:
    float left_;
};

class [[nodiscard]] UnscaledSeconds final : public Wait {
public:
    explicit UnscaledSeconds(float seconds, CancellationToken token = {})
        : Wait(std::move(token)), left_(seconds) {}
    bool IsOver(const FrameClock& clock) override { return (left_ -= clock.UnscaledDelta()) <= 0; }

private:
    float left_;
};

// Goes straight on when the condition already holds.
class [[nodiscard]] Until final : public Wait {
public:
    explicit Until(std::function<bool()> condition, CancellationToken token = {})
        : Until(std::move(condition), std::numeric_limits<float>::infinity(), std::move(token)) {}
    Until(std::function<bool()> condition, float longest, CancellationToken token = {})
        : Wait(std::move(token)), condition_(std::move(condition)), left_(longest) {}
    bool await_ready() { return Wait::await_ready() || condition_(); }
    bool IsOver(const FrameClock& clock) override {
        return condition_() || (left_ -= clock.UnscaledDelta()) <= 0;
    }

private:
    std::function<bool()> condition_;
    float left_;
};

}  // namespace Engine
