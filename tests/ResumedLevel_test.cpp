#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/utilities/StringUtils.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace {

std::string Ask(GameFixture& game, const char* what) {
    return Engine::ToJson(Engine::JsonValue(game.Do("state")[what]));
}

// Of the level in play; the game is then killed and starts again.
void ChangeSnapshot(GameFixture& game, const std::function<void(std::string& snapshot)>& change) {
    auto& storage = game.Service<Infrastructure::SaveStorage>();
    auto& session = storage.GetProgress().levelSessionState.Open<Features::Level::LevelSessionState>();
    change(session.sessionDataCompressedJson.value());
    storage.Save();
    game.Restart(true);
}

TEST(ResumedLevel, AKilledGameGoesOnWhereItWasLastSaved) {
    using enum Features::Level::CollectableType;
    GameFixture game(
        1, {.things = {{StrawberrySmile, 15}, {LemonSmile, 15}}, .tasks = {LemonSmile, StrawberrySmile}});
    game.UntilScene("2_game");
    game.Do("stick 0.2 1");
    game.Run(2.5f);
    game.Do("stick off");
    game.Run(1);
    const std::string items = Ask(game, "items"), tasks = Ask(game, "tasks"), left = Ask(game, "secondsLeft");
    auto holeX = [&] { return game.Do("state")["hole"]["position"][0].AsDouble(); };
    const double x = holeX();
    game.Do("pause");
    game.Do("resume");
    game.Do("stick -1 -0.1");
    game.Run(2);
    EXPECT_LT(holeX(), x - 1);

    game.Restart(true);
    game.Do("until popup SettingsPopup");
    game.Run(2);
    EXPECT_EQ(Ask(game, "items"), items);
    EXPECT_EQ(Ask(game, "tasks"), tasks);
    EXPECT_NEAR(holeX(), x, 0.01);
    EXPECT_EQ(Ask(game, "secondsLeft"), left);
    game.Do("tap Close");
    game.Do("until closed SettingsPopup");
    game.Do("stick 0 -1");
    game.Run(1);
    EXPECT_LT(game.Do("state")["secondsLeft"].AsDouble(), std::stod(left));
}

TEST(ResumedLevel, ABombThatWasEatenKillsOnce) {
    using namespace Features::Level;
    GameFixture game;
    game.UntilScene("2_game");
    game.Do("stick 0 0");
    game.Run(0.1f);
    const auto& items = game.Service<Features::LevelConfiguration::LevelCreateManager>().GetItems();
    CollectableItem& bomb = **std::ranges::find(items, CollectableType::Bomb, &CollectableItem::Type);
    bomb.SetPositionAndRotation(game.Service<CharacterManager>().GetPosition() + Engine::Vec3(0, 1, 0),
                                Engine::NoRotation);
    for (int i = 0; i < 100 && game.Service<LevelOutcome>().Stage() != LevelStage::Dying; ++i)
        game.Run(0.05f);
    game.Run(0.3f);
    game.Do("pause");
    game.Restart(true);
    game.Do("until popup FirstBombResurrectPopup");
    EXPECT_EQ(game.Do("state")["items"]["Bomb"].AsInt(), 1) << "the other one";
    game.Run(1);
    game.Do("tap \"Keep playing\"");
    game.Run(3);
    EXPECT_EQ(Ask(game, "popups"), "[]");
}

// The icon of the last thing still flies to the list, or the popup is on its way.
TEST(ResumedLevel, IsWonWhenItsListWasEaten) {
    for (const bool isPutAway : {false, true}) {
        for (int frames : {1, 20, 40, 60, 100}) {
            SCOPED_TRACE(
                fmt::format("{} frames after the last bite{}", frames, isPutAway ? ", put away" : ""));
            GameFixture game;
            game.UntilScene("2_game");
            game.Do("stick 0 0");
            game.Run(0.1f);
            game.EatTasks();
            game.Do(fmt::format("frames {}", frames));
            if (isPutAway) game.Do("pause");
            game.Restart(true);
            game.UntilScene("2_game");
            auto& levels = game.Service<Features::Level::LevelService>();
            if (levels.CurrentLevelNumber() == 1) {
                game.Do("until popup LevelCompletePopup 5");
                game.Run(1);
                game.Do("tap Continue");
                game.Run(1);
            }
            EXPECT_EQ(levels.CurrentLevelNumber(), 2);
            EXPECT_EQ(Ask(game, "popups"), "[]");
        }
    }
}

TEST(ResumedLevel, ComesBeforeTheMenu) {
    GameFixture game;
    game.UpdateRemoteTable("MainMenuUnlockConfig", R"({"datas":[{"unlockLevelNumber":1}]})");
    game.Restart(true);
    game.UntilScene("1_meta");
    game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
    game.UntilScene("2_game");
    game.Do("stick 0 0");
    game.Run(1);
    game.Restart();
    game.UntilScene("2_game");
}

// Neither a level that was only looked at, nor a lost one, nor one whose snapshot is broken.
TEST(ResumedLevel, WhatIsNotInPlayBeginsAnew) {
    Engine::LogRecorder log;
    GameFixture game(1, {.seconds = 4});
    auto restart = [&] {
        game.Do("pause");
        game.Restart(true);
        game.UntilScene("2_game");
        game.Run(1);
        return Ask(game, "popups");
    };
    game.UntilScene("2_game");
    EXPECT_EQ(restart(), "[]");

    game.Do("stick 0 0");
    for (int page = 0; page < 2; ++page) {
        game.Do("until popup ResurrectPopup 6");
        game.Do("tap Close");
        game.Run(1);
    }
    EXPECT_EQ(restart(), "[]");
    EXPECT_EQ(game.Service<Features::Level::LevelService>().CurrentLevelLoseCount(), 1);
    auto isLost = [&](int levelNumber) {
        return game.Service<Features::Level::LevelSessionStateService>().IsGameLevelLost(levelNumber);
    };
    EXPECT_TRUE(isLost(1));
    EXPECT_FALSE(isLost(2));

    game.Do("stick 0 0");
    game.Run(1);
    EXPECT_FALSE(isLost(1)) << "the next try is under way";
    game.Do("pause");
    game.Do("resume");
    ChangeSnapshot(game, [](std::string& snapshot) { snapshot.resize(30); });
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_TRUE(log.Contains("The snapshot can't be used")) << log.Take();
    EXPECT_EQ(Ask(game, "popups"), "[]");
    EXPECT_EQ(Ask(game, "secondsLeft"), "4.0");
}

// An update has taken it away: tasks, clock and hole of the old level would not fit another one.
TEST(ResumedLevel, BeginsAnewWithoutItsTable) {
    Engine::LogRecorder log;
    GameFixture game;
    game.UntilScene("2_game");
    game.Do("stick 0 0");
    game.Run(2);
    game.Do("pause");
    ChangeSnapshot(game, [](std::string& snapshot) {
        std::string json = Infrastructure::StringUtils::DecompressString(snapshot);
        json.replace(json.find("\"tray\""), 6, "\"gone\"");
        snapshot = Infrastructure::StringUtils::CompressString(json);
    });
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_TRUE(log.Contains("there is no table gone")) << log.Take();
    EXPECT_EQ(Ask(game, "popups"), "[]");
    EXPECT_EQ(Ask(game, "secondsLeft"), "90.0");
}

}  // namespace
