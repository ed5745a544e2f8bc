#include "quarrow/core/lifecycle/AppLoggerService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace Infrastructure {
namespace {

using testing::HasSubstr;

TEST(AppLoggerService, ReportsALoadOnceItIsSwitchedOn) {
    AppLoggerService& report = AppLoggerService::I();
    auto load = [&] {
        report.BeginLoadingTimer();
        report.StartInitTimer();
        report.StopInitTimer("Wallet", "ready");
        report.CompleteLoadingTimer(7, "2_game", "level_007");
    };
    const std::string before = report.GetFullReport();
    load();
    EXPECT_EQ(report.GetFullReport(), before);
    report.SetEnabled(true);
    load();
    EXPECT_THAT(report.GetFullReport(), HasSubstr("[Load time report] Start\n[Wallet]: 'ready': 0."));
    EXPECT_THAT(report.GetFullReport(), HasSubstr(report.GetShortReport() + "\n[Load time report] Complete"));
    EXPECT_THAT(report.GetShortReport(), HasSubstr("s. Scene: 2_game.\nLevelNum: 7. LevelId: level_007. "));
    report.SetEnabled(false);
}

}  // namespace
}  // namespace Infrastructure
