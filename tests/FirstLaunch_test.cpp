#include <gtest/gtest.h>

#include "GameFixture.h"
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

}  // namespace
