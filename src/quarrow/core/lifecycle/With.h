// Asks a service for its part in something that goes on without it, should it fail or not be there:
//
//     With<LavaQuestStateController>(services, [](auto& quest) { quest.ScheduleActionWin(); });
//
// A failure is named in the log, and the answer is then an empty one.
#pragma once

#include "engine/base/Log.h"
#include "engine/container/Scope.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Infrastructure {

// To be called while the exception is in flight.
inline void ReportFailedPart(Engine::TypeKey service) {
    Engine::Log::Exception(
        fmt::format("[Systems] {} failed, and the others go on", Engine::ShortTypeName(service)),
        std::current_exception());
}

template <class T, class Part>
auto With(Engine::Scope& services, Part part) {
    using Answer = decltype(part(std::declval<T&>()));
    try {
        if (T* service = services.TryResolve<T>()) return part(*service);
    } catch (...) {
        ReportFailedPart(Engine::KeyOf<T>);
    }
    return Answer();
}

// The same for a part that takes time.
template <class T, class Part>
Engine::Task<> WithAsync(Engine::Scope& services, Part part, Engine::CancellationToken token) {
    try {
        if (T* service = services.TryResolve<T>()) co_await part(*service);
    } catch (...) {
        token.ThrowIfCancelled();
        ReportFailedPart(Engine::KeyOf<T>);
    }
}

}  // namespace Infrastructure
