#include "quarrow/core/lifecycle/AppLoggerService.h"

#include <chrono>

namespace Infrastructure {
namespace {

constexpr double WarningTime = 1.0;
constexpr const char* WarningTag = " <== WARNING";

const auto appStart = std::chrono::steady_clock::now();

}  // namespace

double AppLoggerService::GetTimeSinceAppStart() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - appStart).count();
}

void AppLoggerService::BeginLoadingTimer() {
    if (!enabled_ || inProcess_) return;
    currentLoadStartTime_ = GetTimeSinceAppStart();
    fullReport_ = "[Load time report] Start\n";
    inProcess_ = true;
}

void AppLoggerService::StartInitTimer() {
    if (enabled_) initStartTime_ = GetTimeSinceAppStart();
}

void AppLoggerService::StopInitTimer(std::string_view scope, std::string_view text) {
    if (!enabled_) return;
    double seconds = GetTimeSinceAppStart() - initStartTime_;
    fullReport_ += fmt::format("[{}]: '{}': {:.3f} s {}\n", scope, text, seconds,
                               seconds >= WarningTime ? WarningTag : "");
}

void AppLoggerService::CompleteLoadingTimer(int levelNumber, std::string_view sceneName,
                                            std::string_view levelId) {
    if (!enabled_ || !inProcess_) return;
    shortResult_ = fmt::format("Total load time: {:.2f}s. Scene: {}.\nLevelNum: {}. LevelId: {}. ",
                               TotalLoadTime(), sceneName, levelNumber, levelId);
    fullReport_ += "\n" + shortResult_ + "\n[Load time report] Complete\n";
    if (autoPrintDetailedLog_) PrintAppLoadLogIntoConsole();
    inProcess_ = false;
}

// The first load of a run began with the program itself.
double AppLoggerService::TotalLoadTime() {
    return GetTimeSinceAppStart() - (std::exchange(isAppLaunched_, true) ? currentLoadStartTime_ : 0);
}

void AppLoggerService::PrintAppLoadLogIntoConsole() const {
    if (enabled_) Engine::Log::Write(Engine::LogLevel::Info, fullReport_);
}

}  // namespace Infrastructure
