#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/boosters/BoosterConfig.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Events;
using namespace Features::WinStreak;
using Features::Level::CollectableItem;
using Features::Level::CollectableType;

// Two levels at most, from level 2 on, with a clock for the first and two clocks and a bottle for the second.
constexpr const char* Table = R"({
    "winStreakFeatureData": [{"isFeatureEnabled": true, "unlockLevel": 2, "isMultiplierEnabled": true,
                              "rewardMultiplier": 3}],
    "winStreakData": [{"lvl": 0, "iconName": "streak"}, {"lvl": 2, "iconName": "streak"}],
    "boosterByLevelData": [{"lvl": 1, "boosterType": "BonusClockWinStreak", "itemCount": 1},
                           {"lvl": 2, "boosterType": "BonusClockWinStreak", "itemCount": 2},
                           {"lvl": 2, "boosterType": "BoostBottleWinStreak", "itemCount": 1}]})";

class WinStreakTest : public testing::Test {
protected:
    WinStreakTest() { Begin(); }

    void Begin() {
        game.UntilScene("2_game");
        game.Run(3);
        game.Do("stick 0 0");
        game.Run(0.1f);
    }
    void Win() {
        game.Service<AllTaskCompleteEvent>().Execute();
        game.Do("until popup LevelCompletePopup");
    }
    void GoOn(const char* button = "Continue") {
        game.Run(1);
        game.Do(std::string("tap \"") + button + "\"");
        game.Run(1);
        Begin();
    }
    // There is no second chance here.
    void Lose() {
        game.Service<DeathEvent>().ExecuteWithTime();
        game.Do("until popup PreBoostersPopup");
    }
    std::vector<CollectableItem*> Gifts() {
        auto& level = game.Service<Features::LevelConfiguration::LevelCreateManager>().GetLevelRoot();
        std::vector<CollectableItem*> gifts;
        for (CollectableItem* item : level.FindAllBelow<CollectableItem>()) {
            if (item->Group() == Features::Level::ItemGroup::Booster && item->IsActive())
                gifts.push_back(item);
        }
        return gifts;
    }
    WinStreakStateController& Streak() { return game.Service<WinStreakStateController>(); }

    GameFixture game{1,
                     {.tables = {{"WinStreakConfig", Table},
                                 {"ResurrectConfig", "{}"},
                                 {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 100}]})"}}}};
};

TEST_F(WinStreakTest, BringsMoreGiftsWithEachWinAndEndsWithALoss) {
    EXPECT_EQ(Gifts().size(), 0u);
    Win();
    EXPECT_EQ(Streak().CurrentLevel(), 1) << "the win that opens it counts";
    GoOn();
    ASSERT_EQ(Gifts().size(), 1u);

    auto& time = game.Service<Features::Level::LevelTimeManager>();
    const auto& boosters =
        game.Service<Infrastructure::ConfigProvider>().Get<Features::Boosters::BoosterConfig>();
    const float left = time.SecondsLeft(), clock = boosters.WinStreakBoosters()[0].boostedValue;
    game.Service<CollectItemEvent>().Execute(Gifts()[0]);
    game.Run(4);
    EXPECT_NEAR(time.SecondsLeft(), left + clock - 4, 0.2f);

    EXPECT_EQ(Streak().RewardMultiplier(), 1);
    Win();
    EXPECT_EQ(game.Service<LevelFinishEvent>().winStreakMultiplier, 3);
    GoOn();
    EXPECT_EQ(Gifts().size(), 3u);
    Win();
    EXPECT_EQ(Streak().CurrentLevel(), 2) << "as far as it goes";
    GoOn();
    Lose();
    EXPECT_EQ(Streak().CurrentLevel(), 0);
    GoOn("Try again");
    EXPECT_EQ(Gifts().size(), 0u);
}

// The hole of the last level was elsewhere.
TEST_F(WinStreakTest, TheRocketFliesThroughTheView) {
    game.Do("stick 1 1");
    game.Run(3);
    game.Do("stick off");
    Win();
    game.Run(1);
    game.Do("tap Continue");
    game.Run(1);
    game.UntilScene("2_game");
    game.Run(0.7f);
    const auto& level = game.Service<Features::LevelConfiguration::LevelCreateManager>().GetLevelRoot();
    const Engine::SceneObject* rocket = level.FindChild("WinStreakRocket");
    ASSERT_TRUE(rocket);
    const Engine::Vec3 place =
        game.Service<Infrastructure::CameraService>().WorldToViewportPoint(rocket->GetTransform().Position());
    EXPECT_NEAR(place.x, 0.5f, 0.1f);
    EXPECT_NEAR(place.y, 0.4f, 0.3f);
}

TEST_F(WinStreakTest, ALevelThatGoesOnHasTheGiftsThatWereLeft) {
    Win();
    GoOn();
    Win();
    GoOn();
    game.Service<CollectItemEvent>().Execute(Gifts()[1]);
    game.Run(3);
    auto places = [this] {
        std::vector<std::pair<CollectableType, Engine::Vec3>> places;
        for (CollectableItem* gift : Gifts())
            places.emplace_back(gift->Type(), glm::round(gift->GetTransform().Position()));
        return places;
    };
    const auto left = places();
    EXPECT_EQ(left.size(), 2u);
    game.Do("pause");
    game.Restart(true);
    game.Do("until popup SettingsPopup");
    EXPECT_EQ(places(), left);
    EXPECT_EQ(Streak().CurrentLevel(), 2);
}

TEST_F(WinStreakTest, EndsWithALevelThatWasLeftAndDoesNotGoOn) {
    game.UpdateRemoteTable("LevelSessionStateControlConfiguration", R"({"data": [{"isUnlocked": false}]})");
    game.Restart();
    Begin();
    Win();
    GoOn();
    game.Do("pause");
    game.Restart(true);
    Begin();
    EXPECT_EQ(Streak().CurrentLevel(), 0);
}

TEST_F(WinStreakTest, SwitchedOffItRestsAndComesBackAsItWas) {
    Win();
    std::string off(Table);
    off.replace(off.find("true"), 4, "false");
    auto& config = game.Service<Infrastructure::ConfigProvider>().Get<WinStreakConfig>();
    config.ReplaceData(off);
    EXPECT_EQ(Streak().CurrentLevel(), 0);
    GoOn();
    EXPECT_EQ(Gifts().size(), 0u);
    Lose();
    config.ReplaceData(Table);
    EXPECT_EQ(Streak().CurrentLevel(), 1);
}

}  // namespace
