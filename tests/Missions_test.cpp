// The missions as players go through them: levels are won, missions ticked off, chests opened, an event ends.
// Pictures of the screens stand beside the test program.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Missions;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using Features::Level::LevelDifficulty;

// Two days, two days, three days; the game begins on a Monday at noon. Two missions in the first stage, for
// 10 and 20 points, one in each of the others. Chests with 100 and 1000 coins at 10 and 40 points.
std::string Table() {
    std::string missions, cycles;
    for (auto [start, end] : {std::pair(1, 2), {3, 4}, {5, 0}}) {
        const char* separator = start == 1 ? "" : ",";
        cycles += separator + fmt::format(R"({{"startDay": {}, "endDay": {}, "widgetGuid": "MissionWidget",
                      "statePopupGuid": "MissionStatePopup", "mainIconName": "mission-point",
                      "eventNameKey": "mi_event_cake", "infoPopupLockKey": "mi_info_cake"}})",
                                          start, end);
        missions += separator + fmt::format(R"({{"s": {0}, "n": 1, "t": 8, "g": 2, "r": 10}},
                                               {{"s": {0}, "n": 1, "t": 1, "g": 1, "r": 20}},
                                               {{"s": {0}, "n": 2, "t": 8, "g": 3, "r": 10}},
                                               {{"s": {0}, "n": 3, "t": 4, "g": 1, "r": 10}},
                                               {{"s": {0}, "n": 4, "t": 5, "g": 9, "r": 10}},
                                               {{"s": {0}, "n": 5, "t": 6, "g": 9, "r": 10}},
                                               {{"s": {0}, "n": 5, "t": 2, "g": 5000, "r": 0}},
                                               {{"s": {0}, "n": 5, "t": 7, "g": 2, "r": 0}})",
                                            start);
    }
    return R"({"fe": [{"isEnabled": true, "showWidgetLevel": 1, "unlockLevel": 2}], "cy": [)" + cycles +
           R"(], "ms": [)" + missions + R"(], "md": [
               {"t": 2, "tk": "mi_coins"}, {"t": 7, "tk": "mi_track"},
               {"t": 1, "tk": "mi_first_try", "dk": "mi_first_try_tip", "ic": "star"},
               {"t": 4, "tk": "mi_hard", "dk": "mi_hard_tip", "ic": "hard"},
               {"t": 5, "tk": "mi_very_hard", "dk": "mi_very_hard_tip", "ic": "very-hard"},
               {"t": 6, "tk": "mi_insane", "dk": "mi_insane_tip", "ic": "insane"},
               {"t": 8, "tk": "mi_win", "dk": "mi_win_tip", "ic": "play"}],
             "rew": [
               {"t": 10, "r": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":100}]}"},
               {"t": 40, "r": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":1000}]}"}]})";
}

class MissionsTest : public testing::Test {
protected:
    MissionsTest() {
        game.UntilScene("2_game");
        WinLevel();  // the one that opens the missions
        game.Run(2);
        Coins().Set(CurrencyType::Coins, 0, "test");
    }
    // From the level into the menu.
    void WinLevel() {
        game.WinLevel();
        game.UntilScene("1_meta");
    }
    void Count(int wins, LevelDifficulty difficulty = {}, int losses = 0) {
        auto& finish = game.Service<Features::Events::LevelFinishEvent>();
        for (int i = 0; i < wins; ++i) finish.ExecuteWithWin("level", 2, 0, 0, 1, 1, difficulty, losses);
    }
    void SpendAway(int days) {
        game.Do("pause");
        game.Do("clock " + std::to_string(days * 86400));
        game.Do("resume");
        game.Run(1);
    }
    // Those of the event with its number and what else they say: "missions_chest_collected 1 2 claim".
    std::vector<std::string> ReportedEvents() {
        std::vector<std::string> reports;
        Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (!event.Has("name")) continue;
            const std::string name = event["name"].AsText();
            if (name.starts_with("missions_")) {
                reports.push_back(fmt::format("{} {} {} {}", name, event["number1"].AsInt(),
                                              event["number2"].AsInt(), event["extra1"].AsText()));
            } else if (name.starts_with("quest_")) {
                reports.push_back(name);
            }
        }
        return reports;
    }
    void Shoot(const std::string& name) {
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../" + name);
    }
    Wallet& Coins() { return game.Service<Wallet>(); }
    int CoinCount() { return Coins().GetCount(CurrencyType::Coins); }
    MissionManager& Missions() { return game.Service<MissionManager>(); }
    MissionRewardController& Chests() { return Missions().GetRewardController(); }
    int Amount(int stage, size_t index = 0) { return Missions().Stages().OfStage(stage)[index].amount; }

    GameFixture game{
        1,
        {.tables = {{"MissionConfig", Table()},
                    {"RewardTrackConfig", R"({"feature": [{}], "targets": [{"item": "SpecialMagicLamp"}]})"},
                    {"WinStreakConfig", R"({"winStreakFeatureData": [{}], "winStreakData": [{}]})"},
                    {"SeasonPassConfig", R"({"featureData": [{}], "bonusBankData": [{}], "rewards": [{}]})"},
                    {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(MissionsTest, PlayersTickOffWhatIsDoneAndOpenChests) {
    EXPECT_EQ(Amount(1), 0) << "the level that opened the missions came too early";
    Count(2);
    game.Do("until text \"Win 2 levels\"");
    game.Run(0.6f);
    Shoot("missions-toast.png");
    game.Run(7);
    Shoot("missions-widget.png");
    game.Do("tap MissionWidget");
    game.Do("until popup MissionStatePopup");
    game.Run(1);
    Shoot("missions.png");
    EXPECT_FALSE(Missions().SetSlotClaimed(2, 0)) << "stage 2 is still closed";
    EXPECT_FALSE(Chests().ClaimReward(0));

    game.Do("tap Claim");
    game.Run(0.5f);
    Shoot("missions-claimed.png");
    game.Run(4);
    Shoot("missions-chest.png");
    game.Do("tap Open");
    game.Run(1);
    EXPECT_EQ(CoinCount(), 100);
    game.Do("tap Claim");
    game.Run(1.8f);
    Shoot("missions-opening.png");
    game.Run(3);
    EXPECT_FALSE(Missions().SetSlotClaimed(1, 0)) << "each once";
    EXPECT_EQ(Missions().GetUnlockedStageNumber(), 2);
    Shoot("missions-stage-2.png");

    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(Chests().GetCurrentProgress(), 30);
    EXPECT_FALSE(Chests().ClaimReward(0)) << "it is open already";
    EXPECT_EQ(CoinCount(), 100);
    EXPECT_EQ(Amount(2), 2);
    game.Game().GetWorld().CheckTree();
}

TEST_F(MissionsTest, TheirButtonSaysThatPointsWaitUntilThePlayerHasLooked) {
    auto isMarked = [this] {
        return Engine::ToJson(game.Do("tree MissionWidget")).find(R"("text":"!")") != std::string::npos;
    };
    EXPECT_FALSE(isMarked());
    Count(2);
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(2);
    EXPECT_TRUE(isMarked());
    game.Do("tap MissionWidget");
    game.Do("until popup MissionStatePopup");
    game.Run(1);
    game.Do("tap Close");
    game.Run(1);
    EXPECT_FALSE(isMarked());
}

TEST_F(MissionsTest, TheEndOfAnEventPaysWhatWasLeftBehindAndBeginsTheNext) {
    Count(3);
    game.Run(15);
    Missions().SetSlotClaimed(1, 0);
    game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
    game.UntilScene("2_game");
    SpendAway(3);
    ASSERT_TRUE(Missions().IsFinishedTimeState());
    EXPECT_EQ(Amount(2), 3) << "it stays as it was until a level is won or the menu comes";
    Coins().Set(CurrencyType::Coins, 0, "test");
    WinLevel();
    game.Do("until popup RewardApplyPopup");
    game.Run(4);
    Shoot("missions-rewards.png");
    EXPECT_GE(CoinCount(), 1100) << "both chests: missions count that were never ticked off";
    EXPECT_FALSE(Missions().IsFinishedTimeState());
    EXPECT_EQ(Amount(2), 1) << "the level that was won since counts for the next event";
    EXPECT_FALSE(Chests().IsRewardClaimed(0));
}

TEST_F(MissionsTest, AnEventThatEndsTakesItsToastsAlong) {
    game.Do("popup SettingsPopup");
    Count(2);  // two missions are done, which the menu shows when it is free
    game.Run(1);
    game.Do("tap Close");
    game.Do("until text \"Win 1 on first try\"");
    SpendAway(3);
    Missions().StartNextCycle();
    EXPECT_THROW(game.Do("until text \"Win 2 levels\" 15"), CommandFailed);
}

// A claim after the other, faster than the bar fills.
TEST_F(MissionsTest, AChestOpensOnceTheBarHasComeToIt) {
    std::string table = Table();
    table.replace(table.find(R"({"t": 10, "r":)"), 8, R"({"t": 30)");
    game.UpdateRemoteTable("MissionConfig", table);
    game.Restart();
    game.UntilScene("1_meta");
    Count(2);
    game.Run(15);
    game.Do("tap MissionWidget");
    game.Do("until popup MissionStatePopup");
    game.Run(2);
    game.Do("tap Claim");
    game.Run(0.3f);
    game.Do("tap Claim");
    game.Do("until text Open 10");
    game.Do("until text 30/30 0.05");
}

TEST_F(MissionsTest, AnEmptyChestOpensAllTheSame) {
    std::string table = Table();
    const std::string first = R"({"t": 10, "r": ")", second = R"("},)";
    const size_t begin = table.find(first) + first.size();
    table.erase(begin, table.find(second, begin) - begin);
    game.UpdateRemoteTable("MissionConfig", table);
    game.Restart();
    game.UntilScene("1_meta");
    Count(2);
    Missions().SetSlotClaimed(1, 0);
    EXPECT_TRUE(Chests().ClaimReward(0));
    EXPECT_EQ(Chests().GetUnclaimedRewardCount(), 0);
    EXPECT_EQ(CoinCount(), 0);
}

TEST_F(MissionsTest, AnEventEndsWithItsLastDay) {
    for (int hours : {36, 12, 36, 12, 60, 36, 12, 36}) {
        EXPECT_NEAR(Missions().GetTimeRest() / 3600, hours, 0.2);
        SpendAway(1);
        Missions().StartNextCycle();
    }
}

// The countdown ends a moment before the date does.
TEST_F(MissionsTest, AnEventEndsWhileTheGameIsPlayed) {
    game.Do("pause");
    game.Do(fmt::format("clock {}", static_cast<int>(Missions().GetTimeRest()) - 20));
    game.Do("resume");
    game.Run(10);
    EXPECT_LT(Missions().GetTimeRest(), 20);
    game.Run(15);
    EXPECT_NEAR(Missions().GetTimeRest() / 3600, 48, 0.2) << "the next has begun";
}

// The phone has kept the game overnight. Some players look at the menu first, some play at once.
TEST_F(MissionsTest, TheFirstLevelOfTheMorningCounts) {
    for (float secondsInTheMenu : {3.0f, 0.0f}) {
        game.Do("pause");
        game.Do(fmt::format("clock {}", static_cast<int>(Missions().GetTimeRest()) + 8 * 3600));
        game.Do("resume");
        game.Run(secondsInTheMenu);
        EXPECT_EQ(Missions().GetTimeRest() > 0, secondsInTheMenu > 0);
        game.StartLevel();
        WinLevel();
        EXPECT_EQ(Amount(1), 1);
        game.Run(2);
    }
}

// The menu is about to start anew. Some fingers are slow.
TEST_F(MissionsTest, ATapInTheFirstMomentOfTheMorningCounts) {
    const Engine::JsonValue button = game.Do("tree StartLevel");
    const Engine::JsonNode place = button["rectangle"];
    const double x = place[0].AsDouble() + place[2].AsDouble() / 2,
                 y = place[1].AsDouble() + place[3].AsDouble() / 2;
    for (double seconds : {0.0, 0.8}) {
        game.Run(5);
        game.Do("pause");
        game.Do("clock 86400");
        game.Do("resume");
        game.Run(0.5f);
        game.Do(fmt::format("drag {} {} {} {} {}", x, y, x + 1, y, seconds));
        game.Do("until popup PreBoostersPopup 5");
        game.Run(1);
        game.Do("tap Close");
    }
}

TEST_F(MissionsTest, OnADayWithoutThemTheyLeaveTheMenu) {
    std::string table = Table();
    const size_t wednesday = table.find(R"({"startDay": 3)");
    table.erase(wednesday, table.find(R"({"startDay": 5)") - wednesday);
    game.UpdateRemoteTable("MissionConfig", table);
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(2);
    EXPECT_TRUE(game.Do("tree MissionWidget").Size() > 0);
    game.Do("server down");
    SpendAway(2);
    game.Run(3);
    EXPECT_THROW(game.Do("tap MissionWidget"), CommandFailed);
    game.Do("server up");
    SpendAway(-2);  // the phone's date was wrong
    game.Run(2);
    EXPECT_TRUE(game.Do("tree MissionWidget").Size() > 0);
    SpendAway(2);
    game.Run(2);
    EXPECT_THROW(game.Do("tap MissionWidget"), CommandFailed);
    SpendAway(2);
    game.Run(2);
    game.Do("tap MissionWidget");
}

TEST_F(MissionsTest, AClockThatGoesBackTakesNothingAway) {
    SpendAway(2);
    Missions().StartNextCycle();
    Count(2, LevelDifficulty::Default, 1);
    Missions().SetSlotClaimed(1, 0);
    SpendAway(-2);
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_NEAR(Missions().GetTimeRest() / 3600, 84, 0.2) << "Monday noon to Thursday midnight";
    EXPECT_EQ(Missions().CurrentCycle()->startDay, Engine::DayOfWeek::Wednesday);
    EXPECT_EQ(Chests().GetCurrentProgress(), 10);
    EXPECT_TRUE(Chests().ClaimReward(0));
}

TEST_F(MissionsTest, WonLevelsCountByDifficultyAndTries) {
    Count(1, LevelDifficulty::Hard, 1);
    EXPECT_EQ(Amount(1, 1), 0);
    EXPECT_EQ(Amount(3), 1);
    Count(1, LevelDifficulty::VeryHard);
    EXPECT_EQ(Amount(1, 1), 1);
    Count(2, LevelDifficulty::Insane, 2);
    EXPECT_EQ(Amount(4), 1);
    EXPECT_EQ(Amount(5), 2);
    EXPECT_EQ(Amount(2), 3) << "all four, up to its goal";
}

TEST_F(MissionsTest, CoinsAndTreatRewardsCount) {
    Coins().Increase(CurrencyType::Coins, 30, "test");
    Coins().Increase(CurrencyType::Life, 1, "test");
    Coins().Decrease(CurrencyType::Coins, 10, "test");
    EXPECT_EQ(Amount(5, 1), 30);
    game.Service<Features::RewardTrack::RewardTrackStateController>().OnRewardGiven.Raise();
    EXPECT_EQ(Amount(5, 2), 1);
}

TEST_F(MissionsTest, AnalyticsHearsOfEverythingOnce) {
    using Events = std::vector<std::string>;
    EXPECT_EQ(ReportedEvents(), (Events{"missions_available 1 0 ", "quest_available", "quest_available",
                                        "missions_announced 0 0 "}));
    Count(2);
    EXPECT_EQ(ReportedEvents(), (Events{"quest_done", "quest_done"}));
    Missions().SetSlotClaimed(1, 0);
    EXPECT_EQ(ReportedEvents(), (Events{"quest_reward_claimed", "missions_chest_available 1 1 "}));
    Missions().SetSlotClaimed(1, 1);
    EXPECT_EQ(ReportedEvents(), (Events{"quest_reward_claimed", "quest_available"}));
    Chests().ClaimReward(0);
    EXPECT_EQ(ReportedEvents(), Events{"missions_chest_collected 1 1 claim"});
    Count(1);
    Chests().ForceApplyAllUnclaimedRewards();
    EXPECT_EQ(ReportedEvents(), (Events{"quest_done", "missions_chest_collected 1 2 force"}));
}

// Every chest can be won, and every mission can be told.
TEST(ShippedMissions, AreWhole) {
    MissionConfig config;
    config.ReplaceData(Engine::ContentFolder::BesideProgram().ReadText("tables/MissionConfig.json"));
    config.Initialize();
    for (const MissionCycleItemData& cycle : config.Cycles()) {
        SCOPED_TRACE(cycle.eventNameKey);
        int points = 0;
        for (int stage = 1; stage <= MissionStages::StagesMax; ++stage) {
            const auto goals = config.GetPreset(cycle.startDay, stage);
            EXPECT_EQ(goals.size(), 4u) << "the board has room for four";
            for (const MissionGoal& goal : goals) {
                points += goal.reward;
                EXPECT_FALSE(config.GetMissionData(goal.type).titleKey.empty());
            }
        }
        EXPECT_GE(points, config.Rewards().back().targetCount);
    }
}

}  // namespace
