// A failure that must hold nobody up is named in the log, and the other way is taken. A cancellation ends both.
//
//     tasks_.Run(OrElse(ShowAsync(), "[Level] the win can't be shown, so the next scene comes",
//                       [this] { outcome_.GoOn(); }));
#pragma once

#include <functional>
#include <string>

#include "engine/base/Log.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {

inline Task<> OrElse(Task<> task, std::string failure, std::function<void()> otherWay = {}) {
    try {
        co_await task;
        co_return;
    } catch (const OperationCancelled&) {
        throw;
    } catch (...) {
        Log::Exception(failure, std::current_exception());
    }
    if (otherWay) otherWay();
}

}  // namespace Engine
