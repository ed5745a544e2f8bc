// A developer's report of how long the parts of a start or scene switch take. Does nothing until it is
// switched on.
//
//     BeginLoadingTimer -> StartInitTimer, StopInitTimer for each part -> CompleteLoadingTimer
#pragma once

#include <string>
#include <string_view>

#include "quarrow/core/lifecycle/Singletons.h"

namespace Infrastructure {

class AppLoggerService final : public Singleton<AppLoggerService> {
public:
    void SetEnabled(bool enabled) { enabled_ = enabled; }
    // Writes the whole report to the log when a load is complete.
    void SetAutoPrintDetailedLog(bool print) { autoPrintDetailedLog_ = print; }

    void BeginLoadingTimer();
    void StartInitTimer();
    // Adds a line with the time since StartInitTimer.
    void StopInitTimer(std::string_view scope, std::string_view text);
    void CompleteLoadingTimer(int levelNumber, std::string_view sceneName, std::string_view levelId);

    const std::string& GetFullReport() const { return fullReport_; }
    const std::string& GetShortReport() const { return shortResult_; }
    void PrintAppLoadLogIntoConsole() const;
    static double GetTimeSinceAppStart();

private:
    double TotalLoadTime();

    double initStartTime_ = 0;
    std::string fullReport_;
    std::string shortResult_;
    double currentLoadStartTime_ = 0;
    bool autoPrintDetailedLog_ = false;
    bool inProcess_ = false;
    bool isAppLaunched_ = false;
    bool enabled_ = false;
};

}  // namespace Infrastructure
