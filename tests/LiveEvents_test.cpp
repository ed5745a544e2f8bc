// What all live events have in common.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"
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

// One start without a network on a phone that is a day ahead: no event ends by it.
TEST(LiveEvents, ADateThatWasADayAheadTakesNoProgress) {
    constexpr double Day = 86400;
    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
    game.UntilScene("2_game");
    game.Do("level 20");
    game.UntilScene("1_meta");
    auto track = [&]() -> auto& { return game.Service<RewardTrack::RewardTrackStateController>(); };
    track().ApplyCollectedCount(track().GetCurrentTargetConfig().item, 2);
    game.Game().MovableClock()->Advance(Day);
    game.Restart();
    game.Do("server down");
    game.UntilScene("1_meta");
    game.Run(8);
    game.Game().MovableClock()->Advance(-Day);
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(8);
    const Engine::JsonValue save = game.Do("save");
    EXPECT_EQ(Engine::JsonNode(save)["gameState"]["rt"]["cic"].AsInt(), 2);
    EXPECT_EQ(Engine::JsonNode(save)["gameState"]["mission"]["state"].AsInt(), 1);
}

}  // namespace
