#include "engine/tasks/Completion.h"

namespace Engine {
namespace {

Task<> Tell(Task<> task, size_t& left, Completion<> done) {
    try {
        co_await task;
    } catch (...) {
        done.SetError(std::current_exception());
        co_return;
    }
    if (--left == 0) done.SetResult();
}

}  // namespace

Task<> WhenAll(std::vector<Task<>> tasks) {
    if (tasks.empty()) co_return;
    Completion<> done;
    size_t left = tasks.size();
    std::vector<Task<>> watched;
    for (Task<>& task : tasks) watched.push_back(Tell(std::move(task), left, done));
    co_await done.Wait();
}

}  // namespace Engine
