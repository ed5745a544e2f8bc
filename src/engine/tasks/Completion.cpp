#include "engine/tasks/Completion.h"

namespace Engine {
namespace {

Task<> Tell(Task<> task, size_t index, size_t& left, Completion<size_t> done) {
    try {
        co_await task;
    } catch (...) {
        done.SetError(std::current_exception());
        co_return;
    }
    if (--left == 0) done.SetResult(index);
}

Task<size_t> WaitFor(std::vector<Task<>> tasks, size_t needed) {
    if (tasks.empty()) co_return 0;
    Completion<size_t> done;
    size_t left = needed;
    std::vector<Task<>> watched;
    for (size_t i = 0; i < tasks.size(); ++i) watched.push_back(Tell(std::move(tasks[i]), i, left, done));
    co_return co_await done.Wait();
}

}  // namespace

Task<> WhenAll(std::vector<Task<>> tasks) {
    size_t count = tasks.size();
    co_await WaitFor(std::move(tasks), count);
}

Task<size_t> WhenAny(std::vector<Task<>> tasks) {
    return WaitFor(std::move(tasks), 1);
}

}  // namespace Engine
