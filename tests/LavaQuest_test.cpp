// The lava quest as players go through it. Pictures of its screens stand beside the test program.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/HapticMotor.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/journey/lost/LostItemList.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::LavaQuest;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using enum LQStateType;

// From level 2 on, an hour for two wins, ten minutes after a fall. 101 coins for the player and three rivals.
constexpr const char* Table = R"({
    "fe": [{"en": true, "swv": 1, "lv": 2, "du": 3600, "lc": 600}],
    "ic": [{"en": false, "na": "face-fox", "ba": "frame-mint"},
           {"en": true, "na": "face-panda", "ba": "frame-sky"}, {"en": true, "na": "face-lion", "ba": "frame-sun"},
           {"en": true, "na": "face-cat", "ba": "frame-berry"}],
    "ch": [{"id": 7}, {"id": 8}],
    "re": [{"id": 7, "ri": "coins-bag", "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":101}]}"},
           {"id": 8, "ri": "coins-bag", "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":500}]}"}],
    "st": [{"id": 7, "si": 2, "mi": 3, "ma": 3, "it": 4, "if": 0}, {"id": 7, "si": 1, "mi": 20, "ma": 30, "it": 6, "if": 2},
           {"id": 7, "si": 0, "mi": 99, "ma": 99, "it": 7, "if": 1}, {"id": 8, "si": 0, "mi": 9, "ma": 9, "it": 7, "if": 1},
           {"id": 8, "si": 1, "mi": 4, "ma": 4, "it": 4, "if": 0}]})";

class LavaQuestTest : public testing::Test {
protected:
    LavaQuestTest() {
        game.UntilScene("2_game");
        BeginLevel();
        WinLevel();
        game.Do("tap Continue");
        game.UntilScene("1_meta");
    }
    void BeginLevel() {
        game.Do("stick 0 0");
        game.Run(1);
    }
    void PlayLevel() {
        game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
        game.UntilScene("2_game");
        BeginLevel();
        Coins().Set(CurrencyType::Coins, 0, "test");
    }
    void WinLevel() {
        game.Service<Features::Events::AllTaskCompleteEvent>().Execute();
        game.Do("until popup LevelCompletePopup");
        game.Run(1);
    }
    // As the invitation leads.
    void SetOut() {
        game.Do("until popup LavaQuestStartPopup");
        game.Run(1);
        Shoot("start");
        game.Do("tap Start");
        game.Do("until popup LavaQuestPlayersPopup");
        game.Run(3);
        Shoot("players");
        game.Do("tap Continue");
        game.Do("until popup LavaQuestEventPopup");
        game.Run(1);
        Shoot("lake");
        CloseLake();
    }
    void CloseLake() {
        game.Do("tap Close");
        game.Do("until closed LavaQuestEventPopup");
        game.Run(0.5f);
    }
    std::vector<std::string> ReportedEvents() {
        std::vector<std::string> names;
        Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event.Has("name") && event["name"].AsText().starts_with("lava_quest_"))
                names.push_back(event["name"].AsText());
        }
        return names;
    }
    void SpendAway(int seconds) {
        game.Do("pause");
        game.Do("clock " + std::to_string(seconds));
        game.Do("resume");
        game.Run(1);
    }
    void Shoot(const std::string& name) {
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../lava-" + name + ".png");
    }
    Wallet& Coins() { return game.Service<Wallet>(); }
    int CoinCount() { return Coins().GetCount(CurrencyType::Coins); }
    LavaQuestStateController& Quest() { return game.Service<LavaQuestStateController>(); }

    GameFixture game{
        1,
        {.tables = {{"LavaQuestConfig", Table},
                    {"ResurrectConfig", "{}"},
                    {"LevelCompleteConfig", R"({"completeReward": [{}]})"},
                    {"RewardTrackConfig", R"({"feature": [{}], "targets": [{"item": "SpecialMagicLamp"}]})"},
                    {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(LavaQuestTest, WinsInARowLeadAcrossTheLavaToAShareOfTheTreasure) {
    SetOut();
    EXPECT_EQ(ReportedEvents(), (std::vector<std::string>{"lava_quest_available", "lava_quest_opened"}));
    EXPECT_EQ(Quest().CurrentState(), Started);
    PlayLevel();
    WinLevel();
    game.Do("tap Continue");
    game.Do("until popup LavaQuestEventPopup");
    game.Run(1.4f);
    Shoot("jumping");
    game.Run(1);
    Shoot("moved");
    game.Run(1);
    CloseLake();
    game.UntilScene("1_meta");
    EXPECT_EQ(Quest().CurrentStepIdx(), 1);
    EXPECT_EQ(CoinCount(), 0);
    game.Run(1);
    Shoot("widget");

    PlayLevel();
    int share = 0;
    auto paying = Coins().OnChange.Subscribe([&](const Features::Economy::Transaction& change) {
        if (change.reason == Features::Economy::Reason::In::LavaQuest) share = change.amount;
    });
    WinLevel();
    EXPECT_EQ(share, 26) << "paid with the win, and rounded up";
    const int coins = CoinCount();
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap LavaQuestWidget");
    game.Do("until popup LavaQuestEventPopup");
    game.Run(4);
    Shoot("won");
    CloseLake();
    game.Do("until popup LavaQuestPlayersPopup");
    game.Do("until text 26");
    game.Run(3);
    Shoot("share");
    game.Do("tap Continue");
    EXPECT_EQ(Quest().CurrentState(), Complete);
    EXPECT_EQ(CoinCount(), coins) << "and only once";

    SpendAway(86400);
    EXPECT_EQ(Quest().CurrentState(), ReadyStart);
    EXPECT_EQ(Quest().CurrentRewardVisualInfo().amount, 500) << "the next day brings the next chain";
    game.Game().GetWorld().CheckTree();
}

TEST_F(LavaQuestTest, ALostLevelEndsInTheLavaAndTheNextRunHasToWait) {
    SetOut();
    PlayLevel();
    const auto lost = game.Service<Features::Level::LostItemList>().Get();
    EXPECT_TRUE(std::ranges::any_of(lost, [](const auto& item) { return item.slotText == "1/2"; }));
    EXPECT_EQ(std::ranges::count(lost, Features::Level::LostItemType::Lives,
                                 &Features::Level::LostItemData::lostItemType),
              0)
        << "beside a quest a life is no loss to speak of";
    game.Service<Features::Events::DeathEvent>().ExecuteWithTime();
    game.Do("until popup LavaQuestEventPopup");
    game.Run(2);
    Shoot("falling");
    game.Run(1);
    const auto& motor = dynamic_cast<Engine::RecordingMotor&>(game.Service<Engine::HapticMotor>());
    EXPECT_EQ(motor.Vibrations().back().strength, 0.35f) << "the fall dies away";
    CloseLake();
    game.Do("until popup PreBoostersPopup");
    EXPECT_EQ(Quest().CurrentState(), LooseCooldown);
    Quest().SetStartedState();
    EXPECT_EQ(Quest().CurrentState(), LooseCooldown);
    SpendAway(601);
    EXPECT_EQ(Quest().CurrentState(), ReadyStart);
}

TEST_F(LavaQuestTest, ALevelThatWasLeftAndDoesNotGoOnIsLost) {
    game.UpdateRemoteTable("LevelSessionStateControlConfiguration", R"({"data": [{"isUnlocked": false}]})");
    game.Restart();
    game.UntilScene("1_meta");
    SetOut();
    PlayLevel();
    game.Do("pause");
    game.Restart(true);
    game.UntilScene("1_meta");
    EXPECT_TRUE(Quest().IsScheduledLose());
}

TEST_F(LavaQuestTest, AWonStepThatWasNotLookedAtCounts) {
    SetOut();
    PlayLevel();
    WinLevel();
    game.Do("pause");
    game.Restart(true);
    game.UntilScene("1_meta");
    EXPECT_TRUE(Quest().AnyActionScheduled());
    PlayLevel();
    EXPECT_EQ(Quest().CurrentStepIdx(), 1);
}

// Killed while the lake shows the fall, the game has not forgotten it.
TEST_F(LavaQuestTest, ALossIsBookedBeforeItIsShown) {
    SetOut();
    PlayLevel();
    game.Do("events");
    game.Service<Features::Events::DeathEvent>().ExecuteWithTime();
    game.Do("until popup LavaQuestEventPopup");
    Engine::JsonValue events = game.Do("events");
    for (Engine::JsonNode event : Engine::JsonNode(events)) {
        if (event["event"].AsText() != "LevelFailed") continue;
        EXPECT_NE(event["extra"].AsText().find(R"("is_lava_quest_active":1)"), std::string::npos);
    }
    game.Restart(true);
    game.UntilScene("1_meta");
    EXPECT_EQ(game.Service<Features::Economy::LifeController>().LifeAmount(), 4);
    EXPECT_TRUE(Quest().IsScheduledLose()) << "the menu's widget shows the fall";
}

TEST_F(LavaQuestTest, LeavingALevelIsALossToo) {
    SetOut();
    PlayLevel();
    game.Service<Features::Events::LeaveLevelRequest>().Execute();
    game.Do("until popup QuitLevelPopup");
    game.Run(1);
    game.Do("tap Leave");
    game.Run(1);
    game.Do("tap Leave");  // although there is more to lose than a life
    game.Do("until popup LavaQuestEventPopup");
    game.Run(3);
    CloseLake();
    game.Do("until popup PreBoostersPopup");
    EXPECT_EQ(Quest().CurrentState(), LooseCooldown);
    game.Run(1);
    game.Do("tap Close");
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap LavaQuestWidget");
    game.Do("until text \"You fell in! The next quest is yours.\"");
}

TEST_F(LavaQuestTest, ARunGoesOnWhenItsUnlockLevelIsRaised) {
    SetOut();
    std::string table = Table;
    table.replace(table.find(R"("lv": 2)"), 7, R"("lv": 9)");
    game.UpdateRemoteTable("LavaQuestConfig", table);
    game.Restart();
    game.UntilScene("1_meta");
    PlayLevel();
    WinLevel();
    game.Do("tap Continue");
    game.Do("until popup LavaQuestEventPopup");
    game.Run(3);
    CloseLake();
    game.UntilScene("1_meta");
    EXPECT_EQ(Quest().CurrentStepIdx(), 1);

    SpendAway(3700);
    PlayLevel();
    WinLevel();
    game.Do("tap Continue");
    game.Do("until text \"This quest is over\"");
    game.Run(1);
    CloseLake();
    game.UntilScene("1_meta");
    EXPECT_FALSE(Quest().IsUnlocked()) << "the next one waits for the level";
}

TEST_F(LavaQuestTest, ARunEndsWithItsTime) {
    SetOut();
    Quest().ScheduleActionWin();
    Quest().ApplyScheduledAction();
    SpendAway(3601);
    EXPECT_EQ(Quest().CurrentState(), FinishedInRuntime);
    Quest().ScheduleActionWin();
    EXPECT_FALSE(Quest().AnyActionScheduled());
    game.Do("tap LavaQuestWidget");
    game.Do("until text \"This quest is over\"");
    game.Do("until text 1/2");  // how far the player came
    EXPECT_THROW(game.Do("until text \"101\" 0.1"), CommandFailed) << "the treasure is out of reach";
    game.Run(1);
    CloseLake();
    EXPECT_EQ(Quest().CurrentState(), ReadyStart);
}

// The time runs out while the icon of the last bite still flies, and so does the phone's battery.
TEST_F(LavaQuestTest, ARunWhoseLastBiteWasInTimeIsWon) {
    SetOut();
    Quest().ScheduleActionWin();
    Quest().ApplyScheduledAction();
    PlayLevel();
    game.EatTasks();
    game.Do("clock " + std::to_string(static_cast<int>(Quest().TimeRest()) + 1));
    game.Run(0.1f);
    game.Do("pause");
    game.Restart(true);
    game.Do("until popup LevelCompletePopup");
    game.Run(3);
    game.Do("pause");  // the time is asked for again
    game.Do("clock 60");
    game.Do("resume");
    game.Run(3);
    game.Do("tap Continue");
    game.Do("until text \"You made it to the treasure!\"");
    game.Run(3);
    CloseLake();
    game.Do("until popup LavaQuestPlayersPopup");
    game.Run(3);
    game.Do("tap Continue");
    game.UntilScene("1_meta");
    EXPECT_EQ(Quest().CurrentState(), ReadyStart);
    EXPECT_EQ(Quest().CurrentStepIdx(), 0);
}

// The game was ended on the way to the lake.
TEST_F(LavaQuestTest, AWinWaitsToBeSeenAlsoWhenTheTimeIsOver) {
    SetOut();
    Quest().ScheduleActionWin();
    Quest().ApplyScheduledAction();
    Quest().ScheduleActionWin();
    SpendAway(3700);
    game.Restart(true);
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap Finish");
    game.Do("until text \"You made it to the treasure!\" 5");
}

// The player is back from another game, and faster than the time servers.
TEST_F(LavaQuestTest, ARunThatIsWonAfterMidnightBringsTheNextOneAtOnce) {
    SpendAway(12 * 3600 - 600);  // it was noon
    SetOut();
    SpendAway(1200);
    game.Run(3);
    for (int win = 0; win < 2; ++win) {
        Quest().ScheduleActionWin();
        for (const char* command : {"pause", "clock 10", "resume"}) game.Do(command);
        Quest().ApplyScheduledAction();
    }
    game.Run(3);
    EXPECT_EQ(Quest().CurrentState(), ReadyStart);
    EXPECT_EQ(Quest().CurrentRewardVisualInfo().amount, 500);
}

}  // namespace
