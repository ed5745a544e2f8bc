#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/base/Random.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/super_speed/SuperSpeedConfig.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Economy;
using Infrastructure::DateTimeService;

// Five lives, half an hour each, 100 coins for a refill.
class LivesTest : public testing::Test {
protected:
    LivesTest() {
        game.UntilScene("2_game");
        SetRules(0);
    }
    void SetRules(int unspendableLastLifeLevel) {
        game.Service<Infrastructure::ConfigProvider>().Get<LifeConfiguration>().ReplaceData(
            fmt::format(R"({{"lifeCooldownSec": 1800, "defaultMaxCount": 5, "lifePriceCoin": 100,
                             "unspendableLastLifeLevel": {}}})",
                        unspendableLastLifeLevel));
    }
    void Lose(int count) {
        for (int i = 0; i < count; ++i) Lives().LoseLife();
        game.Run(1.1f);
    }
    // The player was away.
    void Pass(double seconds) {
        auto& time = game.Service<DateTimeService>();
        time.SkipServerTime(seconds);
        time.OnChange.Raise(Infrastructure::TimeChangeReason::TimeShift);
        game.Run(1.1f);
    }
    LifeController& Lives() { return game.Service<LifeController>(); }

    GameFixture game;
};

TEST_F(LivesTest, ComeBackOneByOneUpToTheMaximum) {
    EXPECT_EQ(Lives().LifeAmount(), 5);
    Lose(3);
    EXPECT_EQ(Lives().LifeAmount(), 2);
    Pass(4500);
    EXPECT_EQ(Lives().LifeAmount(), 4);
    EXPECT_NEAR(Lives().GetUpdateData().secondsLeft, 1799, 2);
    Pass(1700);
    EXPECT_EQ(Lives().LifeAmount(), 4);
    Pass(100000);
    EXPECT_EQ(Lives().LifeAmount(), 5);
    EXPECT_TRUE(Lives().GetUpdateData().isFull);

    Lose(2);
    game.Do("pause");
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_EQ(Lives().LifeAmount(), 3) << "a new start fills nothing up";
}

// Whatever players do, the countdown that they read ends with a life.
TEST_F(LivesTest, ComeBackWhenTheCountdownSaysSo) {
    Engine::Random random(1);
    game.Service<Wallet>().Set(CurrencyType::Coins, 100000, "test");
    constexpr double Step = 5, Tolerance = Step + 2;
    std::optional<Engine::DateTime> promised;
    int livesBefore = 0, keptCount = 0;
    std::string history;
    auto look = [&] {
        const auto [isFull, secondsLeft] = Lives().GetUpdateData();
        const Engine::DateTime now = game.Game().MovableClock()->UtcNow(), next = now.AddSeconds(secondsLeft);
        const int lives = Lives().LifeAmount();
        if (promised && lives > livesBefore && now - *promised > -Tolerance) {
            ++keptCount;
            promised.reset();
        }
        livesBefore = lives;
        if (isFull) {
            history.clear();
            return promised.reset();
        }
        if (promised) ASSERT_NEAR(next - *promised, 0, Tolerance) << history;
        if (!promised) promised = next;
    };
    auto wait = [&](float seconds) {
        for (; seconds > 0 && !HasFailure(); seconds -= Step) {
            game.Do(fmt::format("frames 1 {}", Step));
            look();
        }
    };
    const std::pair<const char*, std::function<void(float)>> deeds[] = {
        {"plays and loses",
         [&](float seconds) {
             Lives().SetLastStartTimeStamp();
             wait(seconds < 1500 ? seconds / 8 : seconds);
             Lives().LoseLife();
         }},
        {"loses often",
         [&](float seconds) {
             for (; seconds > 0; seconds -= 600) Lives().LoseLife();
         }},
        {"waits", wait},
        {"refills",
         [&](float seconds) {
             if (seconds < 800) Lives().TryBuyLife();
         }},
        {"watches", [&](float) { Lives().AddRewardedLife(); }},
        {"has endless lives",
         [&](float seconds) { Lives().AddInfiniteLifeTime(static_cast<int>(seconds / 200)); }},
        {"is away",
         [&](float seconds) {
             game.Do("pause");
             game.Do(fmt::format("clock {}", seconds));
             game.Do("resume");
             game.Run(1.1f);
         }},
        {"starts anew", [&](float) {
             game.Restart();
             game.UntilScene("2_game");
             SetRules(0);
             game.Run(1.1f);
         }}};
    for (int i = 0; i < 300 && !HasFailure(); ++i) {
        const float seconds = random.Range(0.0f, 2500.0f);
        const auto& [name, act] = deeds[random.Range(0, static_cast<int>(std::size(deeds)))];
        history += fmt::format("{} {:.0f}, ", name, seconds);
        act(seconds);
        look();
    }
    EXPECT_GT(keptCount, 20);
}

TEST_F(LivesTest, AreNotLostWhereThePlayerIsProtected) {
    Lose(4);
    SetRules(1);
    Lose(1);
    EXPECT_EQ(Lives().LifeAmount(), 1);
    SetRules(0);
    Lives().AddInfiniteLifeTime(60);
    Lose(1);
    EXPECT_EQ(Lives().LifeAmount(), 1);
    Pass(1200);
    Lives().AddInfiniteLifeTime(60);
    EXPECT_NEAR(Lives().GetInfiniteExpiresSeconds(), 6000, 5);
    Pass(6100);
    EXPECT_FALSE(Lives().IsInfiniteLife());
    const int lives = Lives().LifeAmount();
    Lives().LoseLife();
    EXPECT_EQ(Lives().LifeAmount(), lives - 1);
}

TEST_F(LivesTest, FreeSecondChancesAreRenewedEachDay) {
    for (int i = 0; i < 100 && Lives().RewardedResurrectAvailable(); ++i) Lives().UseRewardedResurrect();
    EXPECT_FALSE(Lives().RewardedResurrectAvailable());
    Pass(24 * 3600);
    EXPECT_TRUE(Lives().RewardedResurrectAvailable());
}

// An empty battery has set the device's date years ahead; then the right time arrives.
TEST_F(LivesTest, LastNoLongerThanGivenWhenADateWasWrong) {
    constexpr double Years = 4 * 365 * 86400.0;
    auto& boosters = game.Service<Features::Boosters::BoostersManager>();
    auto boosterSeconds = [&] {
        return boosters.GetInfiniteSecondsLeft(*boosters.RefreshPreBoosters().at(0));
    };
    Pass(Years);
    Lose(2);
    Lives().AddInfiniteLifeTime(10);
    boosters.AddInfiniteBooster(boosters.RefreshPreBoosters().at(0)->Type(), 20);
    Pass(-Years);
    EXPECT_NEAR(Lives().GetInfiniteExpiresSeconds(), 600, 5);
    EXPECT_NEAR(boosterSeconds(), 1200, 5);
    EXPECT_NEAR(Lives().GetUpdateData().secondsLeft, 1800, 5);
    Pass(1900);
    EXPECT_EQ(Lives().LifeAmount(), 4);
    EXPECT_FALSE(Lives().IsInfiniteLife());
    EXPECT_EQ(boosterSeconds(), 0);
}

// A phone without a network whose date has fallen back, and then is right again.
TEST_F(LivesTest, LastAsLongAsGivenWhenADateWasBehind) {
    auto& booster = *game.Service<Features::Boosters::BoostersManager>().RefreshPreBoosters().at(0);
    game.Run(5);  // the time server has answered
    Lives().AddInfiniteLifeTime(60);
    game.Service<Features::Boosters::BoostersManager>().AddInfiniteBooster(booster.Type(), 60);
    Lives().LoseLife();
    for (const char* command : {"server refuse", "pause", "clock -200000", "resume", "frames 120"})
        game.Do(command);
    EXPECT_TRUE(Lives().IsInfiniteLife());
    game.Restart();
    game.Do("server refuse");
    game.UntilScene("2_game");
    auto& boosters = game.Service<Features::Boosters::BoostersManager>();
    for (const char* command : {"pause", "clock 200000", "resume", "server up", "frames 600"})
        game.Do(command);
    EXPECT_NEAR(Lives().GetInfiniteExpiresSeconds(), 3600, 60);
    EXPECT_NEAR(boosters.GetInfiniteSecondsLeft(*boosters.RefreshPreBoosters().at(0)), 3600, 60);
}

TEST_F(LivesTest, CanBeBoughtOnceTheyAreMissing) {
    auto& wallet = game.Service<Wallet>();
    wallet.Set(CurrencyType::Coins, 150, "test");
    EXPECT_FALSE(Lives().TryBuyLife());
    Lose(3);
    game.Service<LifeUiController>().ShowBuyLifePopup();
    game.Do("until popup BuyLifePopup");
    game.Do("tap Refill");
    game.Do("until closed BuyLifePopup");
    EXPECT_EQ(Lives().LifeAmount(), 5);
    EXPECT_EQ(wallet.GetCount(CurrencyType::Coins), 50);
    Lose(1);
    EXPECT_FALSE(Lives().TryBuyLife());
}

TEST_F(LivesTest, AreNotSoldToThoseWhoHaveThem) {
    auto& wallet = game.Service<Wallet>();
    wallet.Set(CurrencyType::Coins, 150, "test");
    auto openRefill = [&] {
        Lose(1);
        game.Service<LifeUiController>().ShowBuyLifePopup();
        game.Do("until popup BuyLifePopup");
        game.Run(1);
    };
    openRefill();
    Pass(1900);  // it comes back while the player looks
    game.Do("until closed BuyLifePopup 2");
    openRefill();
    Lives().AddInfiniteLifeTime(60);  // bought in the shop that the refill has opened
    game.Do("until closed BuyLifePopup 2");
    EXPECT_EQ(wallet.GetCount(CurrencyType::Coins), 150);
}

TEST_F(LivesTest, AreNotSaidToBeLostWhileTheyAreEndless) {
    Lives().AddInfiniteLifeTime(60);
    game.Do("stick 0 0");
    game.Run(0.5f);
    game.Service<Features::Events::LeaveLevelRequest>().Execute();
    game.Do("until popup QuitLevelPopup");
    game.Run(1);
    EXPECT_NO_THROW(game.Do("until text \"You will lose all this\" 1"));
    game.Do("tap Leave");
    game.Do("until popup PreBoostersPopup");
    EXPECT_EQ(Lives().LifeAmount(), 5);
}

TEST_F(LivesTest, AreOnlyLostByWhoWasTold) {
    auto ask = [&](const char* answer) {
        game.Service<Features::Events::LeaveLevelRequest>().Execute();
        game.Do("until popup QuitLevelPopup");
        EXPECT_NO_THROW(game.Do(fmt::format("until text \"{}\" 1", answer)));
    };
    ask("You won't lose anything");
    game.Do("tap QuitLevelPopup/Content/Tray/Close");
    game.Do("until closed QuitLevelPopup");

    // Endless ones end while the question is open.
    game.Do("stick 0 0");
    game.Run(0.5f);
    Lives().AddInfiniteLifeTime(1);
    ask("You will lose all this");
    game.Service<DateTimeService>().SkipServerTime(61);
    game.Do("tap Leave");
    game.Do("frames 20");
    EXPECT_EQ(Lives().LifeAmount(), 5);
    EXPECT_NO_THROW(game.Do("until text \"You will lose a life\" 1"));
}

// With the menu open the settings show the way out.
TEST_F(LivesTest, LeavingALevelCostsOneAndSaysSo) {
    game.UpdateRemoteTable("MainMenuUnlockConfig", R"({"datas":[{"unlockLevelNumber":1}]})");
    game.Service<Infrastructure::ConfigProvider>().Get<Features::SuperSpeed::SuperSpeedConfig>().ReplaceData(
        R"({"superSpeedData": [{"isFeatureEnabled": true, "announceLevel": 1, "unlockLevel": 1,
                                "maxWinCount": 2}]})");
    auto& speed = game.Service<Features::SuperSpeed::SuperSpeedController>();
    speed.HandleLevelFinish(true);
    speed.HandleLevelFinish(false);
    speed.HandleLevelFinish(true);
    EXPECT_TRUE(speed.IsSuperSpeedActive()) << "a loss on the way there costs nothing";
    game.Do("stick 0 0");
    game.Run(0.5f);
    game.Service<Features::Events::LeaveLevelRequest>().Execute();
    game.Do("until popup QuitLevelPopup");
    game.Do("tap Leave");
    game.Run(1);
    EXPECT_EQ(Lives().LifeAmount(), 5) << "the coins are lost as well: the player is told first";
    game.Do("tap Leave");
    game.Do("until popup PreBoostersPopup");
    EXPECT_EQ(Lives().LifeAmount(), 4);
    EXPECT_EQ(speed.WinCount(), 0);
}

}  // namespace
