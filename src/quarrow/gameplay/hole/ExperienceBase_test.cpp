#include "quarrow/gameplay/hole/ExperienceBase.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

namespace Features::Level {
namespace {

TEST(ExperienceBase, ClimbsByTheSumsOfItsPoints) {
    struct Step {
        int add;
        int level;
        float progress;
        const char* told;
    };
    const Step steps[] = {
        {8, 1, 0.8f, "more"},        {30, 3, 8 / 30.0f, "up"},  // over level 2 at one go
        {21, 3, 29 / 30.0f, "more"}, {1, 4, 1, "up"},           // exactly the last threshold
        {1000, 4, 1, "more"},        {-1, 4, 1, ""},
    };
    Engine::LogRecorder log;
    ExperienceBase experience({0, 10, 20, 30});
    experience.Initialize();
    std::string told;
    Engine::Subscriptions all;
    all += experience.OnLevelUp.Subscribe([&] { told += "up"; });
    all += experience.OnExpAdded.Subscribe([&] { told += "more"; });
    for (const Step& step : steps) {
        SCOPED_TRACE(step.add);
        told.clear();
        experience.Add(step.add);
        EXPECT_EQ(experience.Level(), step.level);
        EXPECT_FLOAT_EQ(experience.GetCurrentProgress(), step.progress);
        EXPECT_EQ(told, step.told);
    }
    EXPECT_TRUE(log.Contains("GAME DESIGN Exp value cannot be less than zero"));
}

TEST(ExperienceBase, StaysAtTheOnlyLevelOfAShortTable) {
    for (std::vector<int> points : {std::vector<int>{}, {0}}) {
        ExperienceBase experience(points);
        experience.Initialize();
        experience.Add(50);
        EXPECT_EQ(experience.Level(), 1);
        EXPECT_EQ(experience.GetCurrentProgress(), 1);
    }
}

}  // namespace
}  // namespace Features::Level
