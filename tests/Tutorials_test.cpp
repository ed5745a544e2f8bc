// What new players are told, played as they play.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/settings/SettingsPopup.h"
#include "quarrow/toolkit/main_ui/MainUICanvasHandler.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using Kind = TestLevel::Kind;

// The table that has only these tutorials.
std::string TableOf(std::initializer_list<const char*> groups) {
    std::string rows;
    for (const char* group : groups)
        rows +=
            fmt::format(R"({}{{"tutorialGroup": "{}", "enabled": true}})", rows.empty() ? "" : ",", group);
    return fmt::format(R"({{"groupData": [{}]}})", rows);
}

class Guided : public GameFixture {
public:
    using GameFixture::GameFixture;

    std::string Running() {
        Engine::JsonValue state = Do("state");
        return state["tutorial"].IsNull() ? "" : state["tutorial"].AsText();
    }
    // "010_widget_highlight 020_..."
    std::string ReportedSteps() {
        std::string steps;
        const Engine::JsonValue events = Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event["event"].AsText() == "TutorialStep") steps += event["step"].AsText() + " ";
        }
        return steps;
    }
    bool IsShown(const std::string& text) {
        try {
            Do("until text " + text + " 0.05");
            return true;
        } catch (const CommandFailed&) {
            return false;
        }
    }
};

// A game that begins in its level.
class Lesson : public Guided {
public:
    explicit Lesson(std::initializer_list<const char*> groups, int menuLevel = 10)
        : Guided(1, LevelWith(groups, menuLevel)) {
        UntilScene("2_game");
    }

    void Eat(Kind kind) {
        using namespace Features;
        for (Level::CollectableItem* item : Service<LevelConfiguration::LevelCreateManager>().GetItems()) {
            if (item->Type() == kind) Service<Events::CollectItemEvent>().Execute(item);
        }
        Run(2);
    }

private:
    static TestLevel LevelWith(std::initializer_list<const char*> groups, int menuLevel) {
        return {.things = {{Kind::CucumberSliceSmile, 4}, {Kind::LemonSmile, 3}, {Kind::Bomb, 1}},
                .tasks = {Kind::CucumberSliceSmile, Kind::LemonSmile},
                .tables = {{"TutorialConfiguration", TableOf(groups)},
                           {"MainMenuUnlockConfig",
                            fmt::format(R"({{"datas": [{{"unlockLevelNumber": {}}}]}})", menuLevel)},
                           {"BoosterConfig", R"({"common": [{"preBoosterAnimSec": 2}],
                               "preBoosters": [{"type": "BonusClock", "startCount": 1, "unlockLevel": 2}],
                               "inGameBoosters": [{"type": "TimeFreeze", "startCount": 1, "unlockLevel": 1, "durationSec": 5},
                                                  {"type": "SuperMagnet", "startCount": 1, "unlockLevel": 2, "durationSec": 5}]})"}}};
    }
};

TEST(Tutorials, TheFirstLevelShowsHowToMoveAndThenWhatToEat) {
    Lesson game({"Move", "Eat", "FinishLevel"});
    game.Run(5);
    EXPECT_TRUE(game.IsShown("Drag to move the hole")) << "it waits for the player";
    game.Do("stick 0 0");
    game.Run(2);
    EXPECT_FALSE(game.IsShown("Drag to move the hole"));
    EXPECT_TRUE(game.IsShown("Eat all of these!"));
    game.Eat(Kind::LemonSmile);
    EXPECT_EQ(game.Running(), "EatTooltipTutorial") << "it is about another thing";
    game.Eat(Kind::CucumberSliceSmile);
    EXPECT_EQ(game.Running(), "");

    game.Do("until popup LevelCompletePopup 5");
    game.Do("tap Continue");
    game.Run(1);
    game.UntilScene("2_game");
    game.Run(2);
    EXPECT_EQ(game.Running(), "FinishLevelTooltipTutorial");
}

TEST(Tutorials, WhatWasLearntStaysLearntAndTheRestComesAgain) {
    Lesson game({"Move", "Eat"});
    game.Do("stick 0 0");
    game.Run(2);
    ASSERT_EQ(game.Running(), "EatTooltipTutorial");
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_EQ(game.Running(), "EatTooltipTutorial");
}

TEST(Tutorials, TheFirstBombIsExplainedOnce) {
    Lesson game({"Collectable"});
    game.Do("until popup CollectableTutorialPopup 2");
    game.Do("tap Got it");
    game.Do("until closed CollectableTutorialPopup 2");
    game.Run(0.1f);
    EXPECT_EQ(game.Running(), "");
    game.Do("stick 0 1");
    game.Run(0.2f);
    EXPECT_LT(game.Do("state")["secondsLeft"].AsDouble(), 90) << "the level goes on";
    game.Do("stick off");
    game.Restart();
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_EQ(game.Running(), "");
}

TEST(Tutorials, ANewBoosterWaitsToBeTriedAndNothingElseTakesATap) {
    Lesson game({"InGameBoosterUse"});
    game.Do("stick 0 0");  // the clock runs already
    game.Run(1);
    game.Do("stick off");
    const double secondsLeft = game.Do("state")["secondsLeft"].AsDouble();
    EXPECT_LT(secondsLeft, 90);
    game.Do("tap SuperMagnet");
    game.Do("tap Settings");
    game.Run(1);
    Engine::JsonValue state = game.Do("state");
    EXPECT_EQ(state["secondsLeft"].AsDouble(), secondsLeft) << "reading costs no time";
    EXPECT_EQ(state["tutorial"].AsText(), "TimeFreezeInGameTutorial");
    EXPECT_EQ(state["runningBoosters"].Size() + state["popups"].Size(), 0u);

    game.Do("tap TimeFreeze");
    game.Run(1);
    EXPECT_EQ(game.Running(), "");
    EXPECT_EQ(game.Do("state")["runningBoosters"].Size(), 1u);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup 1");
}

TEST(Tutorials, AThumbThatWaitsWhileTheOtherTriesTheBoosterSteersAfterwards) {
    Lesson game({"InGameBoosterUse"});
    game.Run(1);
    ASSERT_EQ(game.Running(), "TimeFreezeInGameTutorial");
    auto put = [&](Engine::InputEvent::Kind kind, float y) {
        game.Game().Push({.kind = kind, .pointer = 1, .position = {270, y}});
        game.Run(0.1f);
    };
    put(Engine::InputEvent::Kind::PointerDown, 480);
    game.Do("tap TimeFreeze");
    game.Run(0.5f);
    put(Engine::InputEvent::Kind::PointerMove, 700);
    EXPECT_NEAR(game.Service<Infrastructure::InputService>().Y(), 1, 0.01f);
}

TEST(Tutorials, TheMenuPresentsWhatTheNextLevelUnlocks) {
    Lesson game({"InGameBoosterUnlock", "PreBooster"}, 2);
    game.Service<Features::Level::LevelService>().ScheduleIncrement();
    game.Restart();
    game.Do("until popup ItemTutorialPopup 5");
    game.Run(0.5f);
    game.Do("tap Continue");
    game.Run(0.5f);
    EXPECT_EQ(game.Running(), "SuperMagnetPopupTutorial") << "its text is not all there";
    game.Run(2);
    game.Do("tap Continue");
    game.Do("until closed ItemTutorialPopup 2");

    game.Do("tap StartLevel");
    game.Do("until popup PreBoostersPopup 2");
    game.Do("tap Start");  // too early for the player to have seen the new one
    game.Run(1.5f);
    game.Do("tap Start");
    game.Run(1);
    EXPECT_EQ(game.Running(), "BonusClockTutorial");
    game.Do("tap BonusClock");
    game.Run(0.5f);
    EXPECT_EQ(game.Running(), "");
    game.Do("tap Start");
    game.UntilScene("2_game");
}

// One that begins in its menu, with everything open that the first level opens.
class MenuLesson : public Guided {
public:
    explicit MenuLesson(std::initializer_list<const char*> groups)
        : Guided(
              1,
              {.tables = {
                   {"TutorialConfiguration", TableOf(groups)},
                   {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"},
                   {"WinStreakConfig",
                    R"({"winStreakFeatureData": [{"isFeatureEnabled": true, "unlockLevel": 1}],
                             "winStreakData": [{"lvl": 0, "iconName": "streak"}, {"lvl": 2, "iconName": "streak"}]})"},
                   {"RewardTrackConfig", R"({"feature": [{"isEnabled": true, "unlockLevel": 1}],
                             "trackData": [{"id": 1, "startDay": 1, "endDay": 0}], "targets": [{"item": "SpecialMagicLamp"}],
                             "rewards": [{"id": 1, "sn": 1, "cc": 2, "rj": "{}"}]})"},
                   {"MissionConfig", R"({"fe": [{"isEnabled": true, "showWidgetLevel": 1, "unlockLevel": 1}],
                             "cy": [{"startDay": 1, "endDay": 0, "widgetGuid": "MissionWidget",
                                     "statePopupGuid": "MissionStatePopup", "mainIconName": "mission-point",
                                     "tutorialCurrencyLockKey": "mi_currency_cake"}],
                             "ms": [{"s": 1, "n": 1, "t": 8, "g": 2, "r": 10}, {"s": 1, "n": 2, "t": 8, "g": 2, "r": 10},
                                    {"s": 1, "n": 3, "t": 8, "g": 2, "r": 10}, {"s": 1, "n": 4, "t": 8, "g": 2, "r": 10},
                                    {"s": 1, "n": 5, "t": 8, "g": 2, "r": 10}],
                             "md": [{"t": 8, "tk": "mi_win", "dk": "mi_win_tip", "ic": "play"}],
                             "rew": [{"t": 10, "r": "{}"}]})"},
                   {"LavaQuestConfig", R"({"fe": [{"en": true, "swv": 1, "lv": 1, "du": 3600, "lc": 600}],
                             "ic": [{"en": false, "na": "face-fox", "ba": "frame-mint"},
                                    {"en": true, "na": "face-panda", "ba": "frame-sky"}],
                             "ch": [{"id": 7}], "re": [{"id": 7, "ri": "coins-bag", "rj": "{}"}],
                             "st": [{"id": 7, "si": 0, "mi": 9, "ma": 9, "it": 4, "if": 1},
                                    {"id": 7, "si": 1, "mi": 4, "ma": 4, "it": 3, "if": 0}]})"}}}) {
        UntilScene("1_meta");
        Run(2);
    }
    void CloseInvitation() {
        Do("until popup LavaQuestStartPopup");
        Run(1);
        Do("tap Close");
        Run(2);
    }
};

TEST(Tutorials, TheWinStreakExplainsItselfAtATapAnywhere) {
    MenuLesson game({"WinStreakUnlock"});
    game.CloseInvitation();
    game.Do("tap StartLevel");
    game.Do("until popup PreBoostersPopup 2");
    game.Run(1.5f);
    ASSERT_EQ(game.Running(), "WinStreakUnlockTutorial");
    game.Do("tap Start");
    game.Run(0.5f);
    EXPECT_EQ(game.Running(), "");
    EXPECT_TRUE(game.IsShown("Win levels in a row to start with free boosters!"));
    game.Do("tap Start");
    game.UntilScene("2_game");
}

TEST(Tutorials, TheRewardTrackWaitsForThePlayerAndTheMissionsComeOnce) {
    MenuLesson game({"RewardTrackUnlock", "Missions"});
    game.CloseInvitation();
    game.Do("tap MissionWidget");
    game.Run(1);
    EXPECT_EQ(game.Running(), "RewardTrackUnlockTutorial") << "nothing else takes a tap";
    game.Restart();
    game.UntilScene("1_meta");
    game.CloseInvitation();
    ASSERT_EQ(game.Running(), "RewardTrackUnlockTutorial");
    game.Do("tap RewardTrack");
    game.Do("until popup RewardTrackStatePopup 2");
    game.Do("until popup RewardTrackInfoPopup 2");

    game.Restart();
    game.UntilScene("1_meta");
    game.CloseInvitation();
    ASSERT_EQ(game.Running(), "MissionsTutorial");
    game.Do("tap MissionWidget");
    game.Do("until popup MissionStatePopup 2");
    game.Run(1.5f);
    EXPECT_TRUE(game.IsShown("Finish missions to collect cookies"));
    game.Do("tap Close");
    game.Run(1);
    EXPECT_EQ(game.ReportedSteps(), "010_widget_highlight 020_tasks_highlight 030_rewards_highlight ");
    EXPECT_EQ(game.Running(), "MissionsTutorial");
    game.Do("tap Close");
    game.Run(1);
    EXPECT_EQ(game.Running(), "");
    game.Restart();
    game.UntilScene("1_meta");
    game.CloseInvitation();
    EXPECT_EQ(game.Running(), "");
}

TEST(Tutorials, SuperSpeedIsShownBeforeALevelAndInIt) {
    Guided game(1, {.tables = {{"TutorialConfiguration", TableOf({"SuperSpeed"})},
                               {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"},
                               {"SuperSpeedConfig", R"({"superSpeedData": [{"isFeatureEnabled": true,
                                    "announceLevel": 1, "unlockLevel": 1, "maxWinCount": 3}]})"}}});
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap StartLevel");
    game.Do("until popup PreBoostersPopup 2");
    game.Run(1.5f);
    ASSERT_EQ(game.Running(), "SuperSpeedWidgetTutorial");
    game.Do("tap PreBoostersPopup/Content/Tray/Close");
    game.Run(0.5f);
    EXPECT_EQ(game.Do("state")["popups"].Size(), 1u) << "nothing else takes a tap";
    game.Do("tap SuperSpeed");
    game.Do("until popup SuperSpeedInfoPopup 1");
    EXPECT_EQ(game.Running(), "");
    game.Run(3);
    game.Do("tap SuperSpeedInfoPopup/Content/Tray/Close");
    game.Do("until closed SuperSpeedInfoPopup 2");
    game.Do("until popup PreBoostersPopup");
    game.Do("superspeed on");
    game.Do("tap Start");
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_EQ(game.Running(), "SuperSpeedTooltipTutorial");
    game.Do("stick 0 0");
    game.Run(5);
    EXPECT_EQ(game.Running(), "");
}

TEST(Tutorials, TheLavaQuestIsExplainedInThreeSteps) {
    MenuLesson game({"LavaQuest"});
    game.Do("until popup LavaQuestStartPopup");
    game.Run(1);
    game.Do("tap Start");
    game.Do("until popup LavaQuestPlayersPopup");
    game.Run(3);
    game.Do("tap Continue");
    game.Do("until popup LavaQuestEventPopup");
    // The player taps all the time, and yet there is time to read.
    for (const char* text : {"You and other players cross the lava together",
                             "Each level you win takes you one stone further. Lose one and you fall in!",
                             "Everyone who gets across shares the treasure"}) {
        game.Do(fmt::format("until text \"{}\" 2", text));
        int taps = 0;
        for (; game.IsShown(text); ++taps) {
            game.Do("tap Close");
            game.Run(0.1f);
        }
        EXPECT_NEAR(taps, 7, 2);
    }
    game.Run(0.5f);
    EXPECT_EQ(game.Running(), "");
    game.Do("tap Close");
    game.Do("until closed LavaQuestEventPopup 2");
}

// ---- Players who don't wait

TEST(Tutorials, ThePopupBeforeALevelCanBeLeftAsItOpens) {
    MenuLesson game({"WinStreakUnlock"});
    game.CloseInvitation();
    for (int frames = 16; frames <= 34; frames += 2) {
        game.Do("tap StartLevel");
        game.Do(fmt::format("frames {}", frames));
        game.Do("tap PreBoostersPopup/Content/Tray/Close");
        game.Run(2);
        // Later ones find the tutorial there, or meet the moment without taps before it.
        for (int i = 0; i < 3 && game.Do("state")["popups"].Size() > 0; ++i) {
            game.Do("tap PreBoostersPopup/Content/Tray/Close");
            game.Run(1);
        }
        ASSERT_EQ(game.Do("state")["popups"].Size(), 0u) << frames;
    }
    game.Do("tap StartLevel");
    game.Do("until popup PreBoostersPopup 2");
}

TEST(Tutorials, GiveWayToAPopupAndComeBack) {
    using Infrastructure::PopupService;
    MenuLesson game({"RewardTrackUnlock"});
    game.CloseInvitation();
    ASSERT_EQ(game.Running(), "RewardTrackUnlockTutorial");
    game.Run(1);
    auto opening = game.Service<PopupService>().OpenAsync<Infrastructure::SettingsPopup>();
    game.Run(1);
    game.Do("tap SettingsPopup/Content/Tray/Close");
    game.Do("until closed SettingsPopup 2");
    game.Run(0.1f);
    game.Do("tap RewardTrack");
    game.Do("until popup RewardTrackStatePopup 2");
}

TEST(Tutorials, StayWithTheirTargetWhenTheWindowChangesOrABannerComes) {
    using namespace Infrastructure;
    MenuLesson game({"RewardTrackUnlock", "Missions"});
    auto setBanner = [&](bool isOn) {
        game.Service<MainUIProvider>().Part<MainUICanvasHandler>().SetBanner(isOn, 300);
    };
    game.CloseInvitation();
    ASSERT_EQ(game.Running(), "RewardTrackUnlockTutorial");
    setBanner(true);
    game.Do("size 960 540");  // while the hand and the bubble still come
    game.Run(0.5f);
    game.Do("tap RewardTrack");
    game.Do("until popup RewardTrackInfoPopup 3");

    // This one points at the middle of the screen's edge, and then at several things at once.
    game.Restart();
    game.UntilScene("1_meta");
    game.CloseInvitation();
    game.Run(1);
    ASSERT_EQ(game.Running(), "MissionsTutorial");
    setBanner(true);
    game.Run(0.5f);
    setBanner(false);
    game.Do("size 400 1200");
    game.Run(0.5f);
    game.Do("tap MissionWidget");
    game.Do("until popup MissionStatePopup 2");
}

// The profile's tutorial still waits for the server, the booster's comes on this level only.
TEST(Tutorials, OneThatWaitsGivesWayToTheNext) {
    Lesson game({"PlayerProfile", "PreBooster"}, 2);
    game.UpdateRemoteTable("PlayerProfileConfiguration",
                           R"({"featureData": [{"isEnabled": true, "tutorUnlockLevel": 1}]})");
    game.WinLevel();
    game.UntilScene("1_meta");
    game.Restart();
    game.Do("server delay 4");
    game.UntilScene("1_meta");
    game.Run(1);
    EXPECT_EQ(game.Running(), "PlayerProfileTutorial");
    game.Do("tap StartLevel");
    game.Run(1.5f);
    EXPECT_EQ(game.Running(), "BonusClockTutorial");
}

TEST(Tutorials, ThePlayerMayPauseBeforeTheyBegin) {
    Lesson game({"InGameBoosterUse"});
    game.Do("frames 24");
    game.Do("tap Settings");
    game.Run(2);
    game.Do("tap SettingsPopup/Content/Tray/Close");
    game.Do("until closed SettingsPopup 2");
    game.Run(1);
    game.Do("tap TimeFreeze");
    game.Run(1);
    EXPECT_EQ(game.Running(), "");
    EXPECT_EQ(game.Do("state")["runningBoosters"].Size(), 1u);
}

TEST(Tutorials, SayNothingAboutABoosterThatWasFoundByItself) {
    for (int frames : {2, 15, 27}) {
        Lesson game({"InGameBoosterUse"});
        game.Do(fmt::format("frames {}", frames));
        game.Do("tap TimeFreeze");
        game.Run(1);
        EXPECT_EQ(game.Running(), "") << frames;
        game.Do("tap Settings");
        game.Do("until popup SettingsPopup 1");
    }
}

TEST(Tutorials, SayNothingAboutABoosterThatRunsBeforeTheyBegin) {
    Lesson game({"InGameBoosterUse"}, 2);
    game.Service<Features::Level::LevelService>().ScheduleIncrement();
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap StartLevel");
    game.Run(1.5f);
    game.Do("tap BonusClock");
    game.Run(1);
    game.Do("tap Start");
    game.UntilScene("2_game");
    game.Run(0.7f);
    game.Do("tap SuperMagnet");  // the clock that was chosen flies in meanwhile
    game.Run(0.3f);
    ASSERT_EQ(game.Running(), "");
    game.Run(2);
    EXPECT_EQ(game.Do("state")["runningBoosters"].Size(), 1u) << "it acts once the hole can move";
    game.Run(1);
    EXPECT_EQ(game.Running(), "");
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup 1");
}

TEST(Tutorials, LetAHoleDieThatEatsABombBeforeTheyBegin) {
    Lesson game({"InGameBoosterUse"});
    game.Do("stick 0 0");
    game.Run(0.2f);
    game.Do("stick off");
    game.EatBomb();
    game.Do("until popup FirstBombResurrectPopup 5");
}

TEST(Recommendations, GoingOnInTheirMomentGivesALevelThatTakesTouches) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"},
                                    {"AdsConfig", R"({"datas": [{"rateUsMinLvlNumber": 2}]})"}}});
    auto startAfter = [&](int frames) {
        game.UntilScene("1_meta");
        game.Do("tap StartLevel");
        game.Do("until popup PreBoostersPopup");
        game.Do(fmt::format("frames {}", frames));
        game.Do("tap Start");
        game.UntilScene("2_game");
    };
    startAfter(24);
    game.WinLevel();
    startAfter(30);
    game.Run(2);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup 2");
}

TEST(SuperSpeed, IsAnnouncedEachTimeItIsEarned) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"},
                                    {"SuperSpeedConfig", R"({"superSpeedData": [{"isFeatureEnabled": true,
                                        "announceLevel": 1, "unlockLevel": 1, "maxWinCount": 1}]})"}}});
    auto isAnnounced = [&] {
        game.Restart();
        game.UntilScene("1_meta");
        game.Run(1);
        return game.Do("state")["popups"].Size() == 1;
    };
    auto finishLevel = [&](bool isWin) {
        game.Service<Features::SuperSpeed::SuperSpeedController>().HandleLevelFinish(isWin);
    };
    EXPECT_FALSE(isAnnounced());
    finishLevel(true);
    EXPECT_TRUE(isAnnounced());
    finishLevel(true);
    EXPECT_FALSE(isAnnounced());
    finishLevel(false);
    EXPECT_FALSE(isAnnounced());
    finishLevel(true);
    EXPECT_TRUE(isAnnounced());
}

}  // namespace
