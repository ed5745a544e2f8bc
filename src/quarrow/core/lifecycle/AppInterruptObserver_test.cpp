#include "quarrow/core/lifecycle/AppInterruptObserver.h"

#include <gtest/gtest.h>

#include "engine/base/FrameClock.h"
#include "quarrow/core/time/PauseService.h"

namespace Infrastructure {
namespace {

TEST(AppInterruptObserver, TellsOfOneInterruptionHoweverManyReasonsItHas) {
    AppInterruptObserver observer;
    std::string heard;
    Engine::Subscriptions all;
    all += observer.Interrupt.Subscribe([&] { heard += observer.IsInterrupted() ? "late " : "interrupt "; });
    all += observer.Resume.Subscribe([&] { heard += "resume "; });
    all += observer.Focused.Subscribe([&](bool focused) { heard += focused ? "focus " : "blur "; });
    observer.OnFocus(true);  // the first notice after launch
    observer.OnFocus(false);
    observer.OnPause(true);
    observer.OnPause(false);
    observer.OnFocus(true);
    EXPECT_EQ(heard, "focus resume blur interrupt focus resume ");
}

TEST(PauseService, TimeRunsAgainWhenTheLastHolderLetsGo) {
    Engine::FrameClock clock;
    PauseService pause(clock);
    int popup = 0, loadScreen = 0;
    EXPECT_FALSE(pause.Resume(&popup));
    EXPECT_TRUE(pause.Pause(&loadScreen));
    EXPECT_FALSE(pause.Pause(&popup));
    EXPECT_FALSE(pause.Resume(&loadScreen));
    EXPECT_FALSE(pause.Resume(&loadScreen));
    EXPECT_EQ(clock.TimeScale(), 0);
    EXPECT_TRUE(pause.Resume(&popup));
    EXPECT_EQ(clock.TimeScale(), 1);
}

}  // namespace
}  // namespace Infrastructure
