#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"

namespace {

using namespace Features::Economy;

// A player who won the first level, after which the menu is open.
class MenuTest : public testing::Test {
protected:
    MenuTest() {
        game.UntilScene("2_game");
        game.Service<Features::Level::LevelService>().ScheduleIncrement();
        game.Restart();
        game.UntilScene("1_meta");
        game.Service<Infrastructure::ConfigProvider>().Get<LifeConfiguration>().ReplaceData(
            R"({"defaultMaxCount": 5, "lifePriceCoin": 100})");
    }
    void StartLevel() {
        game.Do("tap \"Play level 2\"");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
        game.Do("tap Play");
    }
    void LoseLives(int count) {
        for (int i = 0; i < count; ++i) Lives().LoseLife();
    }
    LifeController& Lives() { return game.Service<LifeController>(); }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(MenuTest, LeadsIntoTheNextLevelAndALevelLeadsBack) {
    StartLevel();
    game.UntilScene("2_game");
    EXPECT_THROW(game.Do("tap \"Play level 2\""), CommandFailed);
    game.Do("stick 0 0");
    game.Run(0.5f);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup");
    game.Do("tap Leave");
    game.Do("until popup QuitLevelPopup");
    game.Do("tap Leave");
    game.Run(1);
    game.Do("tap Leave");
    game.Do("until popup PreBoostersPopup");
    game.Do("tap Close");
    game.UntilScene("1_meta");
    EXPECT_EQ(Lives().LifeAmount(), 4);
    game.Do("until text \"Play level 2\"");
    game.Game().GetWorld().CheckTree();
}

TEST_F(MenuTest, OffersLivesToAPlayerWithoutAny) {
    game.Service<Wallet>().Set(CurrencyType::Coins, 100, "test");
    LoseLives(5);
    game.Do("tap \"Play level 2\"");
    game.Do("until popup BuyLifePopup");
    game.Do("tap Refill");
    game.Do("until closed BuyLifePopup");
    EXPECT_EQ(Lives().LifeAmount(), 5);

    LoseLives(5);
    Lives().AddInfiniteLifeTime(10);
    StartLevel();
    game.UntilScene("2_game");
}

}  // namespace
