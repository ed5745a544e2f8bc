#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"

namespace {

using namespace Features::Economy;

// A player with 200 coins and all five lives, whose menu is open from the second level on.
class CurrencyHudTest : public testing::Test {
protected:
    CurrencyHudTest() { game.UntilScene("2_game"); }
    int Shown(CurrencyType currency) { return game.Service<CurrencyHudService>().GetCurrentState(currency); }
    bool IsVisible(const char* name) {
        auto* counter = game.Service<Infrastructure::MainUIProvider>().MainUICanvas().Object().FindChild(
            fmt::format("SafeArea/Hud/Currencies/{}", name));
        return counter && counter->IsActive();
    }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(CurrencyHudTest, CoinsOfAWonLevelFlyIntoTheCounterOfTheMenu) {
    EXPECT_FALSE(IsVisible("Coins")) << "a level has no counters";
    int before = Shown(CurrencyType::Coins);
    game.WinLevel();
    int after = game.Service<Wallet>().GetCount(CurrencyType::Coins);
    ASSERT_GT(after, before);
    EXPECT_EQ(Shown(CurrencyType::Coins), before);
    game.UntilScene("1_meta");
    EXPECT_TRUE(IsVisible("Coins"));
    int steps = 0;
    for (int last = Shown(CurrencyType::Coins); last < after && steps < 600; ++steps) {
        game.Run(1 / 60.0f);
        int now = Shown(CurrencyType::Coins);
        EXPECT_GE(now, last);
        last = now;
    }
    EXPECT_EQ(Shown(CurrencyType::Coins), after);
    EXPECT_GT(steps, 30) << "they take their time";
}

TEST_F(CurrencyHudTest, LeavingTheMenuHalfwayLosesNoCoinOnTheCounter) {
    game.WinLevel();
    game.UntilScene("1_meta");
    game.Run(0.7f);
    game.Do("level 1");
    game.UntilScene("2_game");
    EXPECT_EQ(Shown(CurrencyType::Coins), game.Service<Wallet>().GetCount(CurrencyType::Coins));
}

TEST_F(CurrencyHudTest, LivesTellWhenTheNextOneComesAndLeadToTheRefill) {
    game.WinLevel();
    game.UntilScene("1_meta");
    game.Run(3);
    EXPECT_NO_THROW(game.Do("tap Full"));
    game.Run(1);
    EXPECT_EQ(game.Do("state")["popups"].Size(), 0) << "nothing to refill";
    game.Service<LifeController>().LoseLife();
    game.Run(1.1f);
    EXPECT_EQ(Shown(CurrencyType::Life), 4);
    game.Do("tap Life");
    game.Do("until popup BuyLifePopup");
    game.Run(1);
    EXPECT_FALSE(IsVisible("Life"));
    game.Do("tap Close");
    game.Run(1);
    EXPECT_TRUE(IsVisible("Life"));
}

}  // namespace
