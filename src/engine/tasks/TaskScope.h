// The owner of work that no other task awaits: a screen, a service or a scene object has one as a member, and
// what still runs ends with it. An error is logged with the function that started the work; a cancellation is
// quiet.
//
//     tasks_.Run(PlayIntroAsync(token));
#pragma once

#include <source_location>
#include <vector>

#include "engine/tasks/Task.h"

namespace Engine {

class TaskScope {
public:
    TaskScope() = default;
    TaskScope(const TaskScope&) = delete;
    TaskScope& operator=(const TaskScope&) = delete;

    void Run(Task<> task, std::source_location from = std::source_location::current()) {
        std::erase_if(tasks_, [](const Task<>& old) { return old.IsDone(); });
        Task<> watched = Watch(std::move(task), from);
        if (!watched.IsDone()) tasks_.push_back(std::move(watched));
    }
    bool IsIdle() const {
        for (const Task<>& task : tasks_) {
            if (!task.IsDone()) return false;
        }
        return true;
    }
    // Ends everything that still runs, where it waits.
    void Clear() {
        auto tasks = std::exchange(tasks_, {});
        tasks.clear();
    }

private:
    static Task<> Watch(Task<> task, std::source_location from);

    std::vector<Task<>> tasks_;
};

}  // namespace Engine
