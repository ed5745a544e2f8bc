#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/ui/Text.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"

namespace {

using namespace Features::Level;
using Features::Events::CollectItemEvent;
using Features::LevelConfiguration::LevelCreateManager;

// A level that has begun, with a hole that eats what it is told.
class LevelEndTest : public testing::Test {
protected:
    LevelEndTest() { Begin(); }

    void Begin() {
        game.UntilScene("2_game");
        game.Do("stick 0 0");
        game.Run(0.1f);
    }
    // Leaves `left` things of the list on the table.
    void EatTasks(int left = 0) {
        auto& tasks = game.Service<LevelTaskManager>();
        std::vector<CollectableItem*> listed;
        for (CollectableItem* item : game.Service<LevelCreateManager>().GetItems()) {
            if (!item->IsCollected() && tasks.IsTaskItem(item->Type())) listed.push_back(item);
        }
        for (size_t i = static_cast<size_t>(left); i < listed.size(); ++i) Eat(*listed[i]);
    }
    void EatBomb() {
        auto& templates = game.Service<ItemTemplates>();
        CollectableItem& bomb = templates.Instantiate(*templates.Find(CollectableType::Bomb),
                                                      game.Service<LevelCreateManager>().GetLevelRoot());
        bomb.Construct(CollectableType::Bomb, {0, 5, 0}, Engine::NoRotation, Engine::Vec3(1));
        bomb.SetObjectActive(true);
        Eat(bomb);
    }
    void Eat(CollectableItem& item) { game.Service<CollectItemEvent>().Execute(&item); }
    LevelService& Levels() { return game.Service<LevelService>(); }

    GameFixture game;
};

TEST_F(LevelEndTest, EatingTheWholeListLeadsToTheNextLevel) {
    EatTasks(1);
    game.Run(3);
    EXPECT_EQ(Levels().CurrentLevelNumber(), 1);
    EatTasks();
    float left = game.Service<LevelTimeManager>().SecondsLeft();
    game.Run(0.5f);
    EXPECT_EQ(game.Service<LevelTimeManager>().SecondsLeft(), left) << "the clock stops with the last bite";
    game.Run(4);
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);
    EXPECT_FALSE(game.Service<LevelTaskManager>().IsCompleted());
}

TEST_F(LevelEndTest, NobodyWinsWithABombInTheStomach) {
    EatTasks(1);
    EatBomb();
    EatTasks();
    game.Run(5);
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 1);
    EXPECT_EQ(Levels().CurrentLevelLoseCount(), 1);
}

TEST_F(LevelEndTest, WhoeverHasWonCanNoLongerDie) {
    EatTasks();
    game.Run(1);
    EXPECT_TRUE(game.Service<LevelTaskManager>().IsCompleted());
    EatBomb();
    game.Run(5);
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);
    EXPECT_EQ(Levels().CurrentLevelLoseCount(), 0);
}

TEST_F(LevelEndTest, ASecondChanceCompletesAListThatWasEmptyAlready) {
    EatTasks(1);
    EatBomb();
    EatTasks();
    auto& tasks = game.Service<LevelTaskManager>();
    tasks.ExecuteScheduled();
    EXPECT_FALSE(tasks.IsCompleted());
    tasks.HandleRevival();
    EXPECT_TRUE(tasks.IsCompleted());
}

TEST_F(LevelEndTest, TimeRunsOutOnce) {
    int deaths = 0;
    auto dying = game.Service<Features::Events::DeathEvent>().Subscribe([&] { ++deaths; });
    auto& time = game.Service<LevelTimeManager>();
    game.Run(time.SecondsLeft() - 0.5f);
    EXPECT_EQ(deaths, 0);
    game.Run(1);
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(time.TimeIsOff());
    time.AddTimeOnResurrect(10);
    game.Run(0.2f);
    EXPECT_NEAR(time.SecondsLeft(), 9.8f, 0.11f);
}

TEST_F(LevelEndTest, WarnsAgainWhenAddedTimeRunsLowToo) {
    auto& time = game.Service<LevelTimeManager>();
    const EffectsData& effects = game.Service<Infrastructure::ConfigProvider>().Get<EffectsConfig>().Data();
    const auto& hud = game.Service<Infrastructure::MainUIProvider>().Hud().Part<LevelTimerHud>();
    const Engine::Text& text = *hud.Object().FindAllBelow<Engine::Text>().at(0);
    auto pulses = [&] {
        game.Run(effects.textFx.duration / 2);
        return text.Color() != effects.textFx.defaultColor;
    };
    auto runLow = [&] {
        time.AddCurrentAndTotalTime(effects.textFx.beginTime - 1 - int(time.SecondsLeft()));
    };

    EXPECT_FALSE(pulses());
    runLow();
    EXPECT_TRUE(pulses());
    time.AddCurrentAndTotalTime(20);
    Engine::TaskScope showing;
    showing.Run(
        time.PlayAddTimeFxAsync(effects.preBoosterBonusClockFx, effects.textFx.defaultColor, 10, 30, {}));
    game.Run(3);
    EXPECT_FALSE(pulses());
    runLow();
    EXPECT_TRUE(pulses());
}

TEST_F(LevelEndTest, OnlyABoosterFreesTheClockThatItHolds) {
    auto& time = game.Service<LevelTimeManager>();
    time.StopTimer(true);
    float left = time.SecondsLeft();
    time.SetTimerActive(false);
    game.Run(1);
    EXPECT_EQ(time.SecondsLeft(), left);
    time.SetTimerActive(true);
    game.Run(1);
    EXPECT_NEAR(time.SecondsLeft(), left - 1, 0.11f);
}

}  // namespace
