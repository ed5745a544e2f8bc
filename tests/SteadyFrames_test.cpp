#include <gtest/gtest.h>

#include <cmath>
#include <regex>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/AllocationCount.h"
#include "engine/ui/Joystick.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/BoosterType.h"

namespace {

using Features::Boosters::BoosterType;

// The hole runs in circles beside the things.
class SteadyFrames : public testing::Test {
protected:
    SteadyFrames() {
        game.UntilScene("2_game");
        game.Do("stick 0 -1");
        game.Run(1);
    }
    uint64_t AllocationsOf(int frames, bool withPicture) {
        auto& joystick = game.Service<Infrastructure::InputService>().MovementJoystick();
        uint64_t before = Engine::AllocationCount();
        for (int i = 0; i < frames; ++i) {
            float angle = static_cast<float>(i) * 0.1f;
            joystick.Tilt({std::cos(angle), std::sin(angle)});
            game.Game().RunFrame(1 / 60.0f);
            if (withPicture) game.Game().GetUi().Compose();
        }
        return Engine::AllocationCount() - before;
    }

    static std::string OpenBoosters() {
        std::string table = Engine::ContentFolder::BesideProgram().ReadText("tables/BoosterConfig.json");
        return std::regex_replace(table, std::regex(R"("unlockLevel": \d+)"), R"("unlockLevel": 1)");
    }
    GameFixture game{1, {.tables = {{"BoosterConfig", OpenBoosters()}}}};
};

TEST_F(SteadyFrames, OfALevelTakeNoMemory) {
    AllocationsOf(300, false);
    EXPECT_EQ(AllocationsOf(600, false), 0u);
}

TEST_F(SteadyFrames, ComposeTheInterfaceWithoutMemory) {
    // A new text is laid out anew, so the clock has to stand.
    game.Service<Features::Level::LevelTimeManager>().StopTimer(Features::Level::TimerHold::Level);
    AllocationsOf(300, true);
    EXPECT_EQ(AllocationsOf(600, true), 0u);
}

// All at once.
TEST_F(SteadyFrames, WithRunningBoostersTakeNoMemory) {
    for (auto type : {BoosterType::TimeFreeze, BoosterType::SizeBooster, BoosterType::ObjectFinder,
                      BoosterType::SuperMagnet}) {
        game.Do("tap " + std::string(Engine::EnumName(type)));
    }
    AllocationsOf(120, false);
    EXPECT_EQ(AllocationsOf(180, false), 0u);
    EXPECT_EQ(game.Do("state")["runningBoosters"].Size(), 4u);
}

TEST_F(SteadyFrames, OfTheMenuTakeNoMemoryEither) {
    game.Service<Infrastructure::SceneLoadController>().LoadMetaScene();
    game.UntilScene("1_meta");
    AllocationsOf(300, true);
    EXPECT_EQ(AllocationsOf(600, true), 0u);
}

}  // namespace
