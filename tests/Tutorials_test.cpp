// What new players are told, played as they play.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"

namespace {

using Kind = TestLevel::Kind;

// A game that has only these tutorials, in its level.
class Lesson : public GameFixture {
public:
    explicit Lesson(std::initializer_list<const char*> groups, int menuLevel = 10)
        : GameFixture(1, LevelWith(groups, menuLevel)) {
        UntilScene("2_game");
    }

    void Eat(Kind kind) {
        using namespace Features;
        for (Level::CollectableItem* item : Service<LevelConfiguration::LevelCreateManager>().GetItems()) {
            if (item->Type() == kind) Service<Events::CollectItemEvent>().Execute(item);
        }
        Run(2);
    }
    std::string Running() {
        Engine::JsonValue state = Do("state");
        return state["tutorial"].IsNull() ? "" : state["tutorial"].AsText();
    }
    bool IsShown(const std::string& text) {
        try {
            Do("until text " + text + " 0.05");
            return true;
        } catch (const CommandFailed&) {
            return false;
        }
    }

private:
    static TestLevel LevelWith(std::initializer_list<const char*> groups, int menuLevel) {
        std::string rows;
        for (const char* group : groups)
            rows += fmt::format(R"({}{{"tutorialGroup": "{}", "enabled": true}})", rows.empty() ? "" : ",",
                                group);
        return {.things = {{Kind::CucumberSliceSmile, 4}, {Kind::LemonSmile, 3}, {Kind::Bomb, 1}},
                .tasks = {Kind::CucumberSliceSmile, Kind::LemonSmile},
                .tables = {{"TutorialConfiguration", fmt::format(R"({{"groupData": [{}]}})", rows)},
                           {"MainMenuUnlockConfig",
                            fmt::format(R"({{"datas": [{{"unlockLevelNumber": {}}}]}})", menuLevel)},
                           {"BoosterConfig", R"({"common": [{}],
                               "preBoosters": [{"type": "BonusClock", "startCount": 1, "unlockLevel": 2}],
                               "inGameBoosters": [{"type": "TimeFreeze", "startCount": 1, "unlockLevel": 1, "durationSec": 5},
                                                  {"type": "SuperMagnet", "startCount": 1, "unlockLevel": 2}]})"}}};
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
    game.Run(1);
    game.Do("tap SuperMagnet");
    game.Do("tap Settings");
    game.Run(1);
    Engine::JsonValue state = game.Do("state");
    EXPECT_EQ(state["tutorial"].AsText(), "TimeFreezeInGameTutorial");
    EXPECT_EQ(state["runningBoosters"].Size() + state["popups"].Size(), 0u);

    game.Do("tap TimeFreeze");
    game.Run(1);
    EXPECT_EQ(game.Running(), "");
    EXPECT_EQ(game.Do("state")["runningBoosters"].Size(), 1u);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup 1");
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
