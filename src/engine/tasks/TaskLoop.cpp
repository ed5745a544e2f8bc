#include "engine/tasks/TaskLoop.h"

#include <mutex>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {
namespace {

TaskLoop* current = nullptr;

void Run(const std::function<void()>& call) {
    try {
        call();
    } catch (...) {
        Log::Exception("[Task] A call given to the task loop failed", std::current_exception());
    }
}

}  // namespace

struct TaskLoop::Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> calls;
};

void ReportUnobserved(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const OperationCancelled&) {
        // Work that was asked to end has ended: no fault.
    } catch (...) {
        Log::Exception("[Task] A task failed that no other task awaited", error);
    }
}

Task<> TaskScope::Watch(Task<> task, std::source_location from) {
    try {
        co_await task;
    } catch (const OperationCancelled&) {
    } catch (...) {
        Log::Exception(
            fmt::format("[Task] Work that {} started (line {}) failed", from.function_name(), from.line()),
            std::current_exception());
    }
}

Wait::~Wait() {
    Leave();
}

void Wait::Join() {
    TaskLoop& loop = TaskLoop::Current();
    firstFrame_ = loop.clock_.Frame() + 1;
    list_ = &loop.waits_;
    index_ = list_->size();
    list_->push_back(this);
}

void Wait::JoinEndOfFrame() {
    list_ = &TaskLoop::Current().endOfFrame_;
    index_ = list_->size();
    list_->push_back(this);
}

void Wait::Leave() {
    if (list_) (*std::exchange(list_, nullptr))[index_] = nullptr;
}

TaskLoop::TaskLoop(const FrameClock& clock)
    : clock_(clock), previous_(std::exchange(current, this)), posted_(std::make_unique<Posted>()) {}

TaskLoop::~TaskLoop() {
    for (auto* list : {&waits_, &endOfFrame_}) {
        for (Wait* wait : *list) {
            if (wait) wait->list_ = nullptr;
        }
    }
    current = previous_;
}

TaskLoop& TaskLoop::Current() {
    if (!current) throw std::logic_error("a task waits, but there is no TaskLoop; make one first");
    return *current;
}

void TaskLoop::Tick() {
    RunPosted();
    for (size_t i = 0; i < timers_.size();) {
        if (clock_.UnscaledTime() < timers_[i].at) {
            ++i;
            continue;
        }
        auto call = std::move(timers_[i].call);
        timers_.erase(timers_.begin() + static_cast<std::ptrdiff_t>(i));
        Run(call);
    }
    ResumeFinished(waits_);
}

void TaskLoop::EndFrame() {
    ResumeFinished(endOfFrame_);
}

void TaskLoop::ResumeFinished(std::vector<Wait*>& waits) {
    // Tasks that begin to wait meanwhile stand behind `count` and are first looked at in the next tick.
    size_t count = waits.size();
    for (size_t i = 0; i < count; ++i) {
        Wait* wait = waits[i];
        if (!wait) continue;
        bool isOver = clock_.Frame() >= wait->firstFrame_ && wait->IsOver(clock_);
        if (isOver || wait->token_.IsCancelled()) wait->Resume();
    }
    size_t kept = 0;
    for (Wait* wait : waits) {
        if (!wait) continue;
        wait->index_ = kept;
        waits[kept++] = wait;
    }
    waits.resize(kept);
}

void TaskLoop::Post(std::function<void()> call) {
    std::lock_guard lock(posted_->mutex);
    posted_->calls.push_back(std::move(call));
}

void TaskLoop::RunPosted() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(posted_->mutex);
        if (posted_->calls.empty()) return;
        calls.swap(posted_->calls);
    }
    for (auto& call : calls) Run(call);
}

void TaskLoop::CallAfter(float seconds, std::function<void()> call) {
    timers_.push_back({clock_.UnscaledTime() + seconds, std::move(call)});
}

}  // namespace Engine
