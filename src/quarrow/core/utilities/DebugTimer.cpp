#include "quarrow/core/utilities/DebugTimer.h"

#include <fmt/format.h>

#include <chrono>
#include <cmath>

#include "engine/base/Log.h"

namespace Infrastructure {
namespace {

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

void DebugTimer::Start() {
    start_ = partStart_ = Now();
    msg_ += "---[" + tag_ + "] BEGIN\n";
}

void DebugTimer::Append(std::string_view part, double seconds, bool canWarn) {
    msg_ += fmt::format("[{}]: {} s{}\n", part, std::nearbyint(seconds * 1e4) / 1e4,
                        canWarn && seconds >= 1 ? " <== WARNING" : "");
}

void DebugTimer::AppendAndRestart(std::string_view part) {
    Append(part, Now() - partStart_, true);
    partStart_ = Now();
}

void DebugTimer::PrintAndClear() {
    Append("TOTAL TIME", Now() - start_, false);
    Engine::Log::Info("{}---[{}] COMPLETE", msg_, tag_);
    msg_.clear();
}

}  // namespace Infrastructure
