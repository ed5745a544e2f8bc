// The race for points, from the first won level to the rewards of its end. Pictures of its screens stand
// beside the test program, to be looked at.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/Random.h"
#include "engine/json/Json.h"
#include "engine/ui/Text.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/journey/lost/LostItemList.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionLeaderboard.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/competition/CompetitionStatePopup.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Competition;
using Features::Economy::CurrencyType;
using enum CStateType;

// Ten points a level; wins in a row count once, twice, three times and more. The reward track pays 7 coins at
// 10 points and 11 at 30; the first place pays 1000 coins.
constexpr const char* Table = R"({
    "featureData": [{"en": true, "swv": 1, "lv": 1, "count": 10, "enMulti": true, "lname": "competition",
                     "lcount": 20, "cDelay": 3, "icCheck": true, "icTimeout": 2000}],
    "multiplierData": [{"val": 1}, {"val": 2}, {"val": 3}, {"val": 5}, {"val": 10}],
    "rewardTracks": [
        {"sn": 1, "cc": 10, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":7}]}"},
        {"sn": 2, "cc": 20, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":11}]}"},
        {"sn": 3, "cc": 90, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":50}]}"}],
    "serverRewards": [
        {"rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":1000}]}"},
        {"rj": "{\"containerId\":\"box_medium\"}"},
        {"rj": "{\"containerId\":\"box_small\"}"}]})";

class CompetitionTest : public testing::Test {
protected:
    CompetitionTest() {
        game.UntilScene("2_game");
        game.Run(1);
        game.Service<Features::Economy::Wallet>().Set(CurrencyType::Coins, 0, "test");
    }
    // The level is over, and the player is back in the menu.
    void Win() {
        game.WinLevel();
        game.UntilScene("1_meta");
        game.Run(8);
    }
    void Play() {
        game.StartLevel();
        game.Run(1);
    }
    // More points than any other player can have.
    void WinTheRace() {
        auto writing = game.Service<Features::Social::LeaderboardService>().TryWriteRecordAsync("competition",
                                                                                                1000000, {});
        game.Run(1);
        ASSERT_TRUE(writing.Result());
    }
    void SpendAway(float days) {
        game.Do("pause");
        game.Do(fmt::format("clock {}", days * 86400));
        game.Do("resume");
        game.Run(2);
    }
    // "competition_started", or "competition_reward_claimed 2" with the number of the step.
    std::vector<std::string> ReportedEvents() {
        std::vector<std::string> reports;
        Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (!event.Has("name") || !event["name"].AsText().starts_with("competition_")) continue;
            const std::string name = event["name"].AsText();
            const bool isReward = name.find("reward") != name.npos;
            reports.push_back(name + (isReward ? " " + std::to_string(event["number2"].AsInt()) : ""));
            if (event["extra1"].AsText().find(R"("league":-1)") != std::string::npos)
                reports.back() += " without a league";
        }
        return reports;
    }
    void Shoot(const std::string& name) {
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../competition-" + name + ".png");
    }
    std::string OpenedPopups() { return Engine::ToJson(Engine::JsonValue(game.Do("state")["popups"])); }
    CompetitionManager& Race() { return game.Service<CompetitionManager>(); }
    int Coins() { return game.Service<Features::Economy::Wallet>().GetCount(CurrencyType::Coins); }

    GameFixture game{
        1,
        {.tables = {{"CompetitionConfig", Table},
                    {"RewardTrackConfig", R"({"feature": [{}], "targets": [{}]})"},
                    {"WinStreakConfig", R"({"winStreakFeatureData": [{}], "winStreakData": [{}]})"},
                    {"LevelCompleteConfig", R"({"completeReward": [{}]})"},
                    {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(CompetitionTest, WonLevelsClimbTheLeaderboardAndItsRewardTrack) {
    EXPECT_TRUE(Race().Is(Qualification));
    Win();
    EXPECT_TRUE(Race().Is(InProgress));
    EXPECT_EQ(Race().GetTotalCollectedCount(), 10);
    Shoot("menu");
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionStatePopup");
    game.Run(0.5f);
    Shoot("state");
    game.Run(1);
    Shoot("climb");
    game.Run(4);
    Shoot("state-later");
    EXPECT_EQ(Coins(), 7);
    game.Do("tap RewardTrack");
    game.Run(1);
    Shoot("track");
    game.Do("tap 270 900");
    game.Run(1);
    game.Do("tap Close");
    game.Do("until popup RewardApplyPopup");
    game.Run(3);
    Shoot("reward");
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");
    game.Game().GetWorld().CheckTree();

    Play();
    const auto lost = game.Service<Features::Level::LostItemList>().Get();
    EXPECT_NE(std::ranges::find(lost, "X2", &Features::Level::LostItemData::slotText), lost.end());
    Win();
    EXPECT_EQ(Race().GetTotalCollectedCount(), 30) << "the second win in a row counts twice";
    EXPECT_EQ(Race().GetMultiplierState().multiplierCurNum, 3);
    game.Service<Features::Events::LevelFinishEvent>().ExecuteWithFail("test", 2, {}, {}, 0);
    EXPECT_EQ(Race().GetMultiplierState().multiplierCurNum, 1);
}

TEST_F(CompetitionTest, AWinCountsOnceHoweverSlowTheNetworkIs) {
    for (int won : {10, 30}) {  // the first one also enters the race
        SCOPED_TRACE(won);
        game.Game().Server()->Answer(
            {.method = "POST", .path = "/v2/leaderboard/competition", .delaySeconds = 9});
        game.WinLevel();
        game.UntilScene("1_meta");
        game.Do("pause");
        game.Restart(true);
        game.UntilScene("1_meta");
        game.Run(8);
        EXPECT_TRUE(Race().Is(InProgress));
        EXPECT_EQ(Race().GetTotalCollectedCount(), won);
        auto looking = Race().GetLeaderboardPositionsStateAsync({});
        game.Run(2);
        const LeaderBoardStateDto board = looking.Result();
        EXPECT_EQ(board.records.at(static_cast<size_t>(board.actualIdx)).score, won);
        if (won == 10) Play();
    }
}

TEST_F(CompetitionTest, AShortClimbLeavesEveryRowInItsPlace) {
    std::string table = Table;
    table.replace(table.find(R"("count": 10)"), 11, R"("count": 5)");
    game.UpdateRemoteTable("CompetitionConfig", table);
    game.Restart();
    game.UntilScene("2_game");
    Win();
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionStatePopup");
    const auto popup =
        game.Await(game.Service<Infrastructure::PopupService>().GetAsync<CompetitionStatePopup>());
    auto movingRows = [&] {
        return std::ranges::count_if(
            popup->Object().FindAllBelow<CompetitionSlotView>(), [](const CompetitionSlotView* row) {
                return row->GetRectTransform().AnchoredPosition() != row->AnchoredPosDefault();
            });
    };
    // Where each name stands, and how far one has leapt since the last look.
    std::map<std::string, float> heights;
    float longestLeap = 0;
    auto followNames = [&] {
        std::map<std::string, float> before = std::exchange(heights, {});
        for (const Engine::Text* text : popup->Object().FindAllBelow<Engine::Text>()) {
            const float height = heights[text->Value()] = text->GetTransform().Position().y;
            if (auto old = before.find(text->Value()); old != before.end() && text->Value().size() > 3)
                longestLeap = std::max(longestLeap, std::abs(height - old->second));
        }
    };
    int mostMoving = 0;
    for (int i = 0; i < 40; ++i) {
        game.Run(0.1f);
        followNames();
        mostMoving = std::max(mostMoving, static_cast<int>(movingRows()));
        // The answer to a change of the player's name comes late.
        game.Service<Features::Social::UserDataUpdateEvent>().Execute(
            {.displayName = "Myself", .avatarUrl = ""});
        EXPECT_EQ(
            std::ranges::count(popup->Object().FindAllBelow<Engine::Text>(), "Myself", &Engine::Text::Value),
            1);
    }
    Shoot("short-climb");
    EXPECT_GT(mostMoving, 0) << "the player sees the climb";
    EXPECT_LT(longestLeap, 20) << "a row that is overtaken slides to its new place";
    EXPECT_EQ(movingRows(), 0);
}

TEST_F(CompetitionTest, TheEndPaysThePlaceAndLetsTheNextRaceBegin) {
    Win();
    WinTheRace();
    SpendAway(3);
    ASSERT_TRUE(Race().Is(FinishedTime));
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    game.Run(3);
    Shoot("finish");
    game.Do("until text #1");
    EXPECT_EQ(Coins(), 1007);
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
    game.Run(3);
    game.Do("tap Collect");
    game.Run(4);
    game.Do("tap Collect");
    game.Run(1);
    EXPECT_TRUE(Race().Is(Completed));
    game.Run(4);
    EXPECT_TRUE(Race().Is(Qualification));
    EXPECT_EQ(Race().GetTotalCollectedCount(), 0);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionBeginPopup");
    game.Run(1);
    Shoot("begin");
    game.Do("tap \"Let's go!\"");
    game.Do("until popup PreBoostersPopup");
}

// The server is slow, and the menu is about to start anew.
TEST_F(CompetitionTest, ATapInTheFirstMomentOfTheMorningCounts) {
    Win();
    game.Do("server delay 1");
    game.Do("pause");
    game.Do("clock 86400");
    game.Do("resume");
    game.Run(1.2f);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionStatePopup 5");
}

// The others have played on since the player last looked.
TEST_F(CompetitionTest, TheLastTableIsTheServers) {
    Win();
    SpendAway(3);
    const auto& server = game.Service<Features::Social::SocialService>();
    const auto page = game.Await(server.Client().ListLeaderboardRecordsAroundOwnerAsync(
        *server.Session(), "competition", server.GetPlayerId(), 20,
        static_cast<int64_t>(Race().State().endDate.UnixSeconds())));
    ASSERT_EQ(page.records.size(), 20u);
    EXPECT_EQ(page.records[19].score, 10) << "the player's";
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    for (size_t row : {16, 17, 18}) game.Do(fmt::format("until text \"{}\" 1", page.records[row].score));
}

TEST_F(CompetitionTest, ThePrizeIsToldOfAlsoAfterALostAnswer) {
    Win();
    WinTheRace();
    game.Game().Server()->Answer({.path = "/api/qurrowa/v1/mails/list", .times = 2, .dropped = true});
    SpendAway(3);
    game.Do("until text Finished 2");
    game.Do("until text Open 20");
    game.Do("until text #1 1");
}

// The server ends the race some seconds after the game does, its winner taps all the while, and the battery
// gives out whenever it likes.
TEST_F(CompetitionTest, AHurriedWinnerIsPaidOnce) {
    Engine::Random random(1);
    auto tapSomething = [this] {
        for (const char* name : {"Collect", "Continue", "Close", "CompetitionWidget"}) {
            try {
                return game.Do(std::string("tap ") + name);
            } catch (const CommandFailed&) {  // not there
            }
        }
        return Engine::JsonValue();
    };
    game.Do("level 2");
    game.UntilScene("1_meta");
    for (int round = 0; round < 40; ++round) {
        SCOPED_TRACE(round);
        game.Do("server delay 0.1");
        for (int i = 0; i < 30 && !Race().Is(Qualification); ++i) {
            tapSomething();
            game.Run(1);
        }
        ASSERT_TRUE(Race().Is(Qualification));
        game.Service<Features::Events::LevelFinishEvent>().ExecuteWithWin("level", 2, 0, 0, 1, 1, {}, 0);
        game.Run(2);
        WinTheRace();
        const int before = Coins(), race = Race().State().startCountTimes;
        SpendAway(static_cast<float>(Race().GetTimeRest() - 12) / 86400);
        const float lag = random.Range(0.0f, 6.0f), delay = random.Range(0.0f, 1.2f);
        game.Game().Server()->MoveClock(-lag);
        while (!Race().Is(FinishedTime)) game.Run(0.1f);
        int kills = round % 2 * random.Range(1, 5);
        for (int i = 0; i < 60 && !Race().Is(Completed) && Race().State().startCountTimes == race; ++i) {
            game.Do(fmt::format("server delay {}", delay));
            tapSomething();
            game.Run(random.Range(0.1f, 1.2f));
            if (kills == 0 || random.Range(0, 3) > 0) continue;
            --kills;
            game.Restart(true);
            game.UntilScene("1_meta");
        }
        EXPECT_EQ(Coins() - before, 1007);
        game.Game().Server()->MoveClock(lag);
    }
}

TEST_F(CompetitionTest, TheNextRaceComesWithTheRightTime) {
    Win();
    SpendAway(3);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    game.Run(1);
    for (int i = 0; i < 4; ++i) SpendAway(0.0001f);  // so soon no time server may be asked again
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
    game.Run(3);
    game.Do("tap Collect");
    game.Run(6);
    ASSERT_TRUE(Race().Is(Completed));
    game.Run(60);
    Play();
    Win();
    EXPECT_TRUE(Race().IsTimerState());
}

TEST_F(CompetitionTest, WhoPlaysOnAfterTheEndFindsTheRewardsInTheMenu) {
    Win();
    WinTheRace();
    Play();
    auto isBonusToLose = [this] {
        const auto lost = game.Service<Features::Level::LostItemList>().Get();
        return std::ranges::find(lost, "X2", &Features::Level::LostItemData::slotText) != lost.end();
    };
    EXPECT_TRUE(isBonusToLose());
    SpendAway(3);
    EXPECT_FALSE(isBonusToLose());
    Win();
    EXPECT_EQ(Coins(), 1007) << "the level came too late for the race";
    game.Do("until popup RewardApplyPopup");
    EXPECT_FALSE(Race().Is(FinishedTime));
}

// The game server counts the letter as claimed before the game hears of it.
TEST_F(CompetitionTest, ThePrizeSurvivesAKillWheneverItComes) {
    Win();
    WinTheRace();
    SpendAway(3);
    game.Game().Server()->Answer({.path = "/api/qurrowa/v1/mails/claimed", .times = 1, .delaySeconds = 2});
    game.Do("tap CompetitionWidget");
    game.Run(2.5f);
    EXPECT_EQ(Coins(), 0);
    game.Restart(true);
    // A letter can be claimed once; the phone is full when it is paid, and the game ends again.
    const StandIns::CommandedAnswer refusal{
        .path = "/api/qurrowa/v1/mails/claimed", .times = -1, .status = 404, .delaySeconds = 2};
    game.Game().Server()->Answer(refusal);
    game.UntilScene("1_meta");
    game.Run(1);
    game.FillDisk();
    game.Run(4);
    ASSERT_EQ(Coins(), 1007);
    game.ClearDisk();
    game.Restart(true);
    game.Game().Server()->Answer(refusal);
    game.UntilScene("1_meta");
    game.Run(5);
    EXPECT_EQ(Coins(), 1007);
    game.Do("until popup RewardApplyPopup");
}

// The server gives it away once, so the game must be able to keep it.
TEST_F(CompetitionTest, ThePrizeWaitsUntilThePhoneHasRoomToSaveIt) {
    Win();
    WinTheRace();
    SpendAway(3);
    game.FillDisk();
    for (int i = 0; i < 2; ++i) {
        game.Do("tap CompetitionWidget");
        game.Run(4);
        EXPECT_EQ(Coins(), 0);
    }
    game.Restart(true);
    game.UntilScene("1_meta");
    game.Run(1);
    game.ClearDisk();
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    EXPECT_EQ(Coins(), 1007);
}

// However often it is asked for, a prize comes with the server's word only.
TEST_F(CompetitionTest, ARefusedPrizeIsNotPaid) {
    Win();
    WinTheRace();
    SpendAway(3);
    constexpr const char* Claim = "/api/qurrowa/v1/mails/claimed";
    game.Game().Server()->Answer({.path = Claim, .times = 3, .status = 503});
    for (int i = 0; i < 3; ++i) {
        game.Do("tap CompetitionWidget");
        game.Run(3);
        EXPECT_EQ(Coins(), 0);
        EXPECT_TRUE(Race().Is(FinishedTime)) << "it may still be had";
    }
    game.Game().Server()->Answer({.path = Claim, .times = -1, .status = 404});  // the letter is gone
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    game.Do("until text —");
    game.Run(1);
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
    game.Run(3);
    game.Do("tap Collect");
    game.Run(6);
    EXPECT_EQ(Coins(), 7) << "the reward track's step";
    EXPECT_TRUE(Race().Is(Qualification)) << "the next race has begun";
}

// The phone's date was wrong while nobody could tell it the right one.
TEST_F(CompetitionTest, ARaceThatAWrongClockHasClosedOpensAgain) {
    Win();
    game.Do("pause");
    game.Do("server down");
    game.Do("clock 259200");
    game.Game().Server()->MoveClock(-259200);
    game.Do("resume");
    game.Run(8);
    ASSERT_TRUE(Race().Is(FinishedTime));
    game.Do("server up");
    game.Do("tap CompetitionWidget");
    game.Run(3);
    EXPECT_TRUE(Race().Is(FinishedTime)) << "the time servers may not be asked again so soon";
    game.Run(120);
    EXPECT_TRUE(Race().Is(InProgress)) << "without another tap";

    // The date is put right before anybody can confirm it.
    game.Do("pause");
    game.Do("server refuse");
    game.Do("clock 259200");
    game.Do("resume");
    game.Run(8);
    ASSERT_TRUE(Race().Is(FinishedTime));
    game.Do("pause");
    game.Do("clock -259200");
    game.Do("resume");
    game.Run(1);  // what was covered takes no taps at first
    Play();
    Win();
    EXPECT_EQ(Race().GetTotalCollectedCount(), 30);
    game.Do("server up");
    game.Run(120);
    EXPECT_TRUE(Race().Is(InProgress));
    EXPECT_EQ(Race().GetTotalCollectedCount(), 30);
}

// The player leaves right after the first win, while its answer is on the way, and comes back after the end.
class LeavingEarlyTest : public CompetitionTest, public testing::WithParamInterface<bool> {};
TEST_P(LeavingEarlyTest, WhoHasPointsTakesPart) {
    game.Do("server delay 2");
    game.EatTasks();
    game.Do("until popup LevelCompletePopup");
    if (const bool isKilled = GetParam()) {
        game.Do("clock 259200");
        game.Restart(isKilled);
    } else {
        SpendAway(3);
        game.Do("tap Continue");
    }
    game.Do("server delay 0.3");
    game.UntilScene("1_meta");
    game.Run(8);
    EXPECT_TRUE(Race().Is(FinishedTime));
    EXPECT_EQ(Race().GetTotalCollectedCount(), 10);
}
INSTANTIATE_TEST_SUITE_P(PutAwayOrKilled, LeavingEarlyTest, testing::Bool());

// The publisher has taken its leaderboard away: no letter will come.
TEST_F(CompetitionTest, ARaceWhoseLeaderboardIsGoneEndsAllTheSame) {
    Win();
    game.Game().Server()->Answer({.path = "/api/qurrowa/v1/leaderboards/*", .times = -1, .status = 404});
    game.Game().Server()->Answer(
        {.path = "/api/qurrowa/v1/mails/list", .times = -1, .status = 200, .body = "[]"});
    SpendAway(3);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    game.Do("until text —");
}

TEST_F(CompetitionTest, AnalyticsHearsOfEachPartOfTheRaceOnce) {
    using Events = std::vector<std::string>;
    EXPECT_EQ(ReportedEvents(), Events{"competition_available"});
    Win();
    EXPECT_EQ(ReportedEvents(), (Events{"competition_reward_available 1", "competition_started"}));
    WinTheRace();
    SpendAway(3);
    EXPECT_EQ(ReportedEvents(), (Events{"competition_finished", "competition_reward_available 1"}));
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    EXPECT_EQ(ReportedEvents(), (Events{"competition_reward_claimed 1", "competition_reward_claimed 1"}));
    game.Run(2);
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
    game.Run(3);
    game.Do("tap Collect");
    game.Run(4);
    game.Do("tap Collect");
    game.Run(6);
    ASSERT_TRUE(Race().Is(Qualification));
    for (int i = 0; i < 2; ++i) {
        game.Do("tap CompetitionWidget");
        game.Do("until popup CompetitionBeginPopup");
        game.Run(1);
        game.Do("tap \"Let's go!\"");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
        game.Do("tap Close");
        game.Run(1);
    }
    EXPECT_EQ(ReportedEvents(), (Events{"competition_available", "competition_popup_available"}));
}

TEST_F(CompetitionTest, ASlowServerDoesntHideWhatWasWon) {
    Win();
    WinTheRace();
    Play();
    SpendAway(3);
    game.Game().Server()->Answer({.path = "/*", .times = 50, .delaySeconds = 1.5f});
    Win();
    game.Do("until popup RewardApplyPopup 20");
    EXPECT_EQ(Coins(), 1007);
}

TEST_F(CompetitionTest, WhoHasWonNoPrizeDoesNotWaitForItTwice) {
    Win();
    SpendAway(3);
    game.Do("server delay 1");
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup 3");
}

TEST_F(CompetitionTest, APlaceWithoutARewardPaysAndShowsNothing) {
    Win();
    WinTheRace();
    std::string table = Table;
    table.replace(table.find("\"serverRewards\""), std::string::npos, "\"serverRewards\": []}");
    game.Service<Infrastructure::ConfigProvider>().Get<CompetitionConfig>().ReplaceData(table);
    SpendAway(3);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionFinishPopup");
    game.Do("tap Continue");
    game.Run(5);
    game.Do("tap Collect");
    game.Run(2);
    EXPECT_TRUE(Race().Is(Completed)) << "nothing follows the reward track's step";
    EXPECT_EQ(Coins(), 7);
}

TEST_F(CompetitionTest, ASlowServerOpensNothingLate) {
    game.Do("level 2");
    game.UntilScene("1_meta");
    game.Run(2);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionBeginPopup");
    game.Run(1);
    game.Do("server delay 1.5");
    game.Do("tap \"Let's go!\"");
    game.Run(0.7f);
    game.Do("tap Settings");
    game.Run(5);
    EXPECT_EQ(OpenedPopups(), R"(["SettingsPopup"])") << "the player has gone on to something else";
    game.Do("tap Close");
    game.Run(1);

    game.Do("server delay 0.3");
    Play();
    Win();
    game.Do("clock 600");  // the page that was seen is old
    game.Do("server delay 5");
    game.Do("tap CompetitionWidget");
    game.Do("until text \"One moment...\" 1");
    game.Do("tap Settings");
    game.Run(12);
    EXPECT_EQ(OpenedPopups(), R"(["SettingsPopup"])");
    game.Do("tap Close");
    game.Run(1);
    game.Do("clock 600");
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionStatePopup 2");
}

TEST_F(CompetitionTest, WhatComesByItselfIsNotCalledALostConnection) {
    // The places are being settled.
    Win();
    WinTheRace();
    const CompetitionState& race = Race().State();
    game.Game().Server()->Answer(
        {.path = "/api/qurrowa/v1/mails/list", .times = 9, .status = 200, .body = "[]"});
    game.Game().Server()->Answer(
        {.path = "/api/qurrowa/v1/leaderboards/competition/owner_state",
         .times = 9,
         .status = 200,
         .body = fmt::format(R"({{"running_state": 3, "owner_league": 0, "owner_bucket": 0, "generation": {},
                                  "prev_tick": "{}", "next_tick": "{}"}})",
                             race.startDate.WholeUnixSeconds() / 259200, race.startDate.ToIso8601(),
                             race.endDate.ToIso8601())});
    game.Do("pause");
    game.Do(fmt::format("clock {}", static_cast<int>(Race().GetTimeRest()) + 30));
    game.Do("resume");
    game.Run(3);
    game.Do("until text Finished 1");  // and not that there is a prize to open
    game.Do("tap CompetitionWidget");
    game.Run(1.5f);
    game.Do("until text \"One moment...\" 2");

    // The game was started without a connection, and the time servers may not be asked again so soon.
    game.Reinstall();
    game.Do("server refuse");
    game.UntilScene("2_game");
    game.Do("level 2");
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap CompetitionWidget");
    game.Do("until text \"No internet connection\" 2");
    game.Run(3);
    game.Do("server up");
    game.Do("tap CompetitionWidget");
    game.Do("until text \"One moment...\" 2");
}

TEST_F(CompetitionTest, AnalyticsHearsOfARaceWhatTheServerHasTold) {
    using Events = std::vector<std::string>;
    ReportedEvents();
    game.Do("server refuse");
    Win();
    EXPECT_EQ(ReportedEvents(), Events{"competition_reward_available 1 without a league"});
    game.Do("server up");
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionStatePopup");
    EXPECT_EQ(ReportedEvents(), (Events{"competition_started", "competition_reward_claimed 1"}));
}

TEST_F(CompetitionTest, AWinCountsThoughAnAnswerOfTheStartWasLost) {
    for (const char* path : {"/api/*", "/v2/account/authenticate/*", "/connectivity"}) {
        SCOPED_TRACE(path);
        game.Reinstall(true);
        game.Game().Server()->Answer({.path = path, .dropped = true});
        game.Run(12);
        game.Service<Features::Events::LevelFinishEvent>().ExecuteWithWin("level", 2, 0, 0, 1, 1, {}, 0);
        EXPECT_EQ(Race().GetTotalCollectedCount(), 10);
    }
}

TEST_F(CompetitionTest, WithoutAServerTheMenuOpensAndTheRaceWaits) {
    Win();
    game.Restart();
    game.Game().Server()->Answer({.path = "/*", .times = -1, .dropped = true});
    game.UntilScene("1_meta");
    game.Do("until text \"Play level 2\"");
    EXPECT_TRUE(Race().Is(InProgress)) << "as it was saved";
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionStatePopup");
    game.Run(1);
    game.Do("tap Close");
    game.Run(4);
    game.Do("tap Collect");
    game.Run(1);
    SpendAway(3);
    game.Do("tap CompetitionWidget");
    game.Do("until text \"No internet connection\"");
    EXPECT_TRUE(Race().Is(FinishedTime)) << "its rewards are not lost";
}

TEST_F(CompetitionTest, TheFirstTapOpensARaceThatTheStartCouldNotAskFor) {
    game.Reinstall();
    game.Game().WayToServer()->SetReachable(false);
    game.UntilScene("2_game");
    game.Do("level 2");
    game.UntilScene("1_meta");
    game.Run(10);
    ASSERT_TRUE(Race().Is(None));
    game.Game().WayToServer()->SetReachable(true);
    game.Do("tap CompetitionWidget");
    game.Do("until popup CompetitionBeginPopup 3");
}

// A place comes with the page that shows the player among the others.
TEST_F(CompetitionTest, NoPlaceIsToldBeforeTheServerHas) {
    auto answerPage = [this](int status, std::string body) {
        game.Game().Server()->Answer({.path = "/v2/leaderboard/competition/owner/*",
                                      .times = -1,
                                      .status = status,
                                      .body = std::move(body)});
    };
    auto look = [this](const std::string& name) {
        game.Do("tap CompetitionWidget");
        game.Do("until popup CompetitionStatePopup");
        game.Run(2);
        Shoot(name);
        game.Do("tap Close");
        game.Run(1);
        return game.Service<CompetitionUIDataController>().LeaderboardWidgetPosition();
    };
    answerPage(503, "");
    Win();
    EXPECT_EQ(look("unanswered"), "");
    game.Run(3);
    game.Do("tap Collect");
    game.Run(1);

    game.Restart();
    answerPage(200, R"({"records": [{"owner_id": "a", "display_name": "Ann", "score": "500"},
                                    {"owner_id": "b", "display_name": "Bob", "score": "5"}]})");
    game.UntilScene("1_meta");
    game.Run(5);
    EXPECT_EQ(look("unlisted"), "") << "the page holds others only";

    game.Restart();
    game.UntilScene("1_meta");
    game.Run(5);
    EXPECT_EQ(look("listed"), "17");
}

}  // namespace
