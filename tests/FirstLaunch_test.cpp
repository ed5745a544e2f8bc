#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/platform/Files.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/wallet/Wallet.h"

namespace {

using Features::Economy::CurrencyType;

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

TEST(FirstLaunch, GoesOnWithAFullDiskAndSaysSo) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Service<Engine::Files>().Write("saves/main.json_new/in the way", "");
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
