// The owner of work that nobody awaits: a screen, a service or a scene object has one as a member, and
// whatever still runs ends with it. An error is logged once; a cancellation is quiet.
//
//     tasks_.Run(PlayIntroAsync(token));
#pragma once

#include <vector>

#include "engine/tasks/Task.h"

namespace Engine {

class TaskScope {
public:
    TaskScope() = default;
    TaskScope(const TaskScope&) = delete;
    TaskScope& operator=(const TaskScope&) = delete;

    void Run(Task<> task) {
        // Finished ones make room; their errors are reported as they go.
        std::erase_if(tasks_, [](const Task<>& old) { return old.IsDone(); });
        if (!task.IsDone()) tasks_.push_back(std::move(task));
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
    std::vector<Task<>> tasks_;
};

}  // namespace Engine
