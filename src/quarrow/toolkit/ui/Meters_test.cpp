#include <gtest/gtest.h>

#include "quarrow/toolkit/ui/Meters.h"
#include "quarrow/toolkit/ui/TestStage.h"

namespace Infrastructure {
namespace {

TEST(BarTest, FillsFromWhatItShowsAndTheLatestCallCounts) {
    TestStage screen;
    Bar& bar = AddBar(screen.canvas);
    auto shown = [&] { return bar.Value().Share(); };
    bar.SetShare(0.2f);
    bar.MoveTo(0.8f);
    screen.Pass(Style::Motion::BarTime / 2);
    EXPECT_NEAR(shown(), 0.5f, 0.05f);

    bar.MoveTo(0);
    screen.Frame();
    EXPECT_NEAR(shown(), 0.5f, 0.05f) << "no jump";
    screen.Pass(1);
    EXPECT_EQ(shown(), 0);

    bar.MoveTo(1.3f);
    screen.Pass(0.1f);
    bar.SetShare(0.4f);
    screen.Pass(1);
    EXPECT_FLOAT_EQ(shown(), 0.4f);

    bar.MoveTo(1.3f);
    screen.Pass(0.1f);
    bar.Object().SetActive(false);
    EXPECT_EQ(shown(), 1) << "what isn't shown changes at once";
}

}  // namespace
}  // namespace Infrastructure
