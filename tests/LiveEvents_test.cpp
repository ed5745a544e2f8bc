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

class LiveEventsTest : public testing::Test {
protected:
    static constexpr double Day = 86400;

    LiveEventsTest() {
        game.UntilScene("2_game");
        game.Do("level 20");
        game.UntilScene("1_meta");
        Track().ApplyCollectedCount(Track().GetCurrentTargetConfig().item, 2);
        game.Service<LavaQuest::LavaQuestStateController>().SetStartedState();
        before = HowItStands();
    }
    RewardTrack::RewardTrackStateController& Track() {
        return game.Service<RewardTrack::RewardTrackStateController>();
    }
    // The treats that were collected, the events that run and their ends.
    std::vector<int64_t> HowItStands() {
        const Engine::JsonValue save = game.Do("save");
        const Engine::JsonNode state = Engine::JsonNode(save)["gameState"];
        std::vector<int64_t> all;
        for (auto [event, field] : {std::pair("rt", "cic"),
                                    {"rt", "end"},
                                    {"mission", "state"},
                                    {"mission", "edt"},
                                    {"lq", "currentState"},
                                    {"lq", "endDate"},
                                    {"lq", "readyStartTimes"},
                                    {"seasonpass", "state"},
                                    {"seasonpass", "endDate"}})
            all.push_back(state[event][field].AsInt64());
        return all;
    }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
    std::vector<int64_t> before;
};

// One start without a network on a phone that is a few hours ahead.
TEST_F(LiveEventsTest, ADateThatWasAheadTakesNoProgress) {
    game.Game().MovableClock()->Advance(Day / 2 + 60);  // it is noon
    game.Restart();
    game.Do("server down");
    game.UntilScene("1_meta");
    game.Run(8);
    game.Game().MovableClock()->Advance(-Day / 2);
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(8);
    EXPECT_EQ(HowItStands(), before);
}

// The time servers know better, but take a moment.
TEST_F(LiveEventsTest, ADateThatIsSetForwardForLivesEndsNothing) {
    game.Do("pause");
    game.Game().MovableClock()->Advance(40 * Day);
    game.Game().Server()->MoveClock(-40 * Day);
    game.Do("resume");
    game.Run(8);
    EXPECT_EQ(HowItStands(), before);
}

// All but the season, which goes on until the next start.
TEST_F(LiveEventsTest, SwitchedOffTheyLeaveTheMenu) {
    game.Run(2);
    const auto widgets = {"MissionWidget", "LavaQuestWidget", "CompetitionWidget"};
    for (const char* widget : widgets) EXPECT_NO_THROW(game.Do(std::string("tree ") + widget));
    game.UpdateRemoteTable("MissionConfig", R"({"fe": [{"isEnabled": false}]})");
    game.UpdateRemoteTable("LavaQuestConfig", R"({"fe": [{"en": false}]})");
    game.UpdateRemoteTable("CompetitionConfig", R"({"featureData": [{"en": false}]})");
    game.Do("level 21");
    game.UntilScene("1_meta");
    game.Run(2);
    for (const char* widget : widgets)
        EXPECT_THROW(game.Do(std::string("tap ") + widget), CommandFailed) << widget;
}

}  // namespace
