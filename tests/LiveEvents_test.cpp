// What all live events have in common.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"

namespace {

using namespace Features;

// An empty battery, and one start without a network in a year that is far off.
TEST(LiveEvents, AWrongDateHealsWithTrustedTime) {
    constexpr double Day = 86400, FourYears = 1461 * Day;
    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
    game.UntilScene("2_game");
    game.Do("level 20");
    game.UntilScene("1_meta");
    game.Game().MovableClock()->Advance(FourYears);
    game.Restart();
    game.Do("server down");
    game.UntilScene("1_meta");
    game.Run(8);
    ASSERT_GT(game.Service<SeasonPass::SeasonPassManager>().State().endDate, Engine::DateTime(2030, 1, 1));

    game.Game().MovableClock()->Advance(-FourYears);
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(8);
    EXPECT_LE(game.Service<SeasonPass::SeasonPassManager>().GetTimeRest(), 31 * Day);
    EXPECT_LE(game.Service<Missions::MissionManager>().GetTimeRest(), 7 * Day);
    EXPECT_LE(game.Service<RewardTrack::RewardTrackStateController>().GetTimeUntilReset(), 7 * Day);
    EXPECT_LE(game.Service<LavaQuest::LavaQuestStateController>().TimeRest(), Day);
}

}  // namespace
