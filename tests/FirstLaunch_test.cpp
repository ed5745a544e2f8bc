#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/ui/Slider.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace {

using Features::Economy::CurrencyType;
using Infrastructure::LoadScreenUI;
using Infrastructure::SceneLoadController;

TEST(FirstLaunch, WelcomesANewPlayerOnce) {
    GameFixture game;
    auto coins = [&] {
        game.UntilScene("2_game");
        return game.Service<Features::Economy::Wallet>().GetCount(CurrencyType::Coins);
    };
    int welcome = coins();
    EXPECT_GT(welcome, 0);
    // Killed before anything was saved: the bonus is not lost.
    game.Restart(true);
    EXPECT_EQ(coins(), welcome);
    game.Restart();
    EXPECT_EQ(coins(), welcome);
}

// This is the limit for all waits together, when no server answers.
TEST(FirstLaunch, WaitsForNobodyLongerThanThreeSeconds) {
    GameFixture game;
    auto secondsToPlay = [&] {
        game.UntilScene("2_game");
        return game.Do("frames 0")["time"].AsDouble();
    };
    secondsToPlay();
    game.Restart();
    const double usual = secondsToPlay();
    game.Restart();
    game.Do("server down");
    EXPECT_LE(secondsToPlay(), usual + 3);
}

TEST(FirstLaunch, SupportAnswersWhileTheGameStarts) {
    GameFixture game;
    game.Do("server down");
    game.Run(0.5f);
    game.Do("tap Support");
    game.Run(0.2f);
    EXPECT_EQ(game.Do("native").ToJson(), R"(["openSupportPage"])");
}

// Later changes of scene are too short for a bar.
TEST(FirstLaunch, HasABarThatFills) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"}}});
    game.Do("server down");
    game.Run(0.2f);
    const auto& bar =
        *game.Game().Services()->Resolve<LoadScreenUI>().Object().FindBelow<Engine::Slider>(true);
    float filled = bar.Value();
    for (int i = 0; i < 4; ++i) {
        game.Run(0.5f);
        EXPECT_GT(bar.Value(), std::exchange(filled, bar.Value()));
    }
    game.UntilScene("1_meta");
    game.Do("until text \"Play level 1\"");
    game.Run(0.3f);
    game.Service<SceneLoadController>().LoadGameScene();
    for (int i = 0; i < 60; ++i) {
        game.Run(0.02f);
        EXPECT_FALSE(bar.IsActiveAndEnabled());
    }
}

TEST(FirstLaunch, WaitsForThePlayersConsentWhereItIsNeeded) {
    GameFixture game(1, {.tables = {{"PublisherSdk", R"({"asksForConsent": true})"}}});
    EXPECT_THROW(game.Do("until scene 2_game 10"), CommandFailed);
    game.Do("tap \"I agree\"");
    game.Do("until scene 2_game 10");
}

TEST(FirstLaunch, GoesOnWithAFullDiskAndSaysSo) {
    GameFixture game;
    game.UntilScene("2_game");
    game.FillDisk();
    game.Do("pause");
    game.Do("resume");
    game.Do("until text \"Your phone is full: the game can't be saved\" 1");
    game.Run(5);
    game.Do("pause");
    game.Do("resume");
    EXPECT_THROW(game.Do("until text \"Your phone is full: the game can't be saved\" 1"), CommandFailed)
        << "once is enough";
}

}  // namespace
