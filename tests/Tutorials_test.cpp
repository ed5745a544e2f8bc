// What new players are told, played as they play.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"

namespace {

using Kind = TestLevel::Kind;

class TutorialsTest : public testing::Test {
protected:
    static TestLevel WithTutorials() {
        return {.things = {{Kind::CucumberSliceSmile, 4}, {Kind::LemonSmile, 3}},
                .tasks = {Kind::CucumberSliceSmile, Kind::LemonSmile},
                .tables = {{"TutorialConfiguration", R"({"groupData": [
                    {"tutorialGroup": "Move", "enabled": true},
                    {"tutorialGroup": "Eat", "enabled": true},
                    {"tutorialGroup": "FinishLevel", "enabled": true}]})"}}};
    }
    TutorialsTest() { game.UntilScene("2_game"); }

    void Eat(Kind kind) {
        using namespace Features;
        for (Level::CollectableItem* item :
             game.Service<LevelConfiguration::LevelCreateManager>().GetItems()) {
            if (item->Type() == kind) game.Service<Events::CollectItemEvent>().Execute(item);
        }
        game.Run(2);
    }
    std::string Running() {
        Engine::JsonValue state = game.Do("state");
        Engine::JsonNode running = Engine::JsonNode(state)["tutorial"];
        return running.IsNull() ? "" : running.AsText();
    }
    bool IsShown(const std::string& text) {
        try {
            game.Do("until text " + text + " 0.05");
            return true;
        } catch (const CommandFailed&) {
            return false;
        }
    }

    GameFixture game{1, WithTutorials()};
};

TEST_F(TutorialsTest, TheFirstLevelShowsHowToMoveAndThenWhatToEat) {
    game.Run(5);
    EXPECT_TRUE(IsShown("Drag to move the hole")) << "it waits for the player";
    game.Do("stick 0 0");
    game.Run(2);
    EXPECT_FALSE(IsShown("Drag to move the hole"));
    EXPECT_TRUE(IsShown("Eat all of these!"));
    Eat(Kind::LemonSmile);
    EXPECT_EQ(Running(), "EatTooltipTutorial") << "it is about another thing";
    Eat(Kind::CucumberSliceSmile);
    EXPECT_EQ(Running(), "");

    game.Do("until popup LevelCompletePopup 5");
    game.Do("tap Continue");
    game.Run(1);
    game.UntilScene("2_game");
    game.Run(2);
    EXPECT_EQ(Running(), "FinishLevelTooltipTutorial");
}

TEST_F(TutorialsTest, WhatWasLearntStaysLearntAndTheRestComesAgain) {
    game.Do("stick 0 0");
    game.Run(2);
    ASSERT_EQ(Running(), "EatTooltipTutorial");
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_EQ(Running(), "EatTooltipTutorial");
}

}  // namespace
