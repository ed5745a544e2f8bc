#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"
#include "engine/platform/HapticMotor.h"
#include "engine/ui/Text.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/boosters/StartBoosters.h"
#include "quarrow/gameplay/boosters/UsedBoosters.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"
#include "quarrow/journey/lost/ResurrectConfig.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Level;
using Engine::JsonNode;
using Features::Boosters::BoosterType;
using Features::Economy::CurrencyType;
using Features::Economy::LifeController;
using Features::Economy::Wallet;
using Features::Events::LevelFinishEvent;
using Infrastructure::PurchaseSystem::PurchaseOfferContainer;

// A level that has begun, with a hole that eats what it is told. A win pays 40 coins, going on costs 150, and
// a second time 200.
class LevelEndTest : public testing::Test {
protected:
    static TestLevel Prices() {
        constexpr const char* Chances = R"({"currencyResurrectDatas": [
            {"loseReason": "Bomb", "currencyResurrectNumber": 1, "currency": "Coins", "price": 150},
            {"loseReason": "Timer", "currencyResurrectNumber": 1, "currency": "Coins", "price": 150,
             "resurrectAddedSeconds": 20},
            {"loseReason": "Timer", "currencyResurrectNumber": 2, "currency": "Coins", "price": 200}]})";
        return {.tables = {{"ResurrectConfig", Chances},
                           {"LevelCompleteConfig", R"({"completeReward": [{"rewardCoinCount": 40}]})"}}};
    }
    explicit LevelEndTest(const TestLevel& level = Prices()) : game(1, level) {
        Begin();
        Coins().Set(CurrencyType::Coins, 200, "test");
    }

    void Begin() {
        game.UntilScene("2_game");
        game.Do("stick 0 0");
        game.Run(0.1f);
    }
    void EatTasks(int left = 0) { game.EatTasks(left); }
    void EatBomb() { game.EatBomb(); }
    void Tap(const std::string& words) {
        game.Do("tap " + words);
        game.Run(1);
    }
    // What is gone, or can't be reached, takes no tap.
    void TryTap(const std::string& words) {
        try {
            game.Do("tap " + words);
        } catch (const CommandFailed&) {
        }
    }
    // What the publisher was told of levels since last asked: call, level, number and extra.
    std::vector<std::string> LevelReports() {
        std::vector<std::string> reports;
        Engine::JsonValue events = game.Do("events");
        for (JsonNode event : JsonNode(events)) {
            if (!event["event"].AsText().starts_with("Level")) continue;
            reports.push_back(fmt::format("{} {} {} {}", event["event"].AsText(), event["tag"].AsText(),
                                          event["level"].AsInt(), event["extra"].AsText()));
        }
        return reports;
    }
    // The first bomb of all costs nothing.
    void UseUpForgiveness() { game.Service<LifeController>().UseBombResurrect(); }

    bool IsWon() { return game.Service<LevelOutcome>().Stage() == LevelStage::Won; }
    LevelService& Levels() { return game.Service<LevelService>(); }
    Wallet& Coins() { return game.Service<Wallet>(); }
    int CoinCount() { return Coins().GetCount(CurrencyType::Coins); }

    GameFixture game;
};

TEST_F(LevelEndTest, EatingTheWholeListPaysAndLeadsToTheNextLevel) {
    EatTasks(1);
    game.Run(3);
    EXPECT_EQ(Levels().CurrentLevelNumber(), 1);
    EatTasks();
    float left = game.Service<LevelTimeManager>().SecondsLeft();
    game.Do("until popup LevelCompletePopup 5");
    EXPECT_EQ(game.Service<LevelTimeManager>().SecondsLeft(), left) << "the clock stops with the last bite";
    const auto& hud = game.Service<Infrastructure::MainUIProvider>().Hud().Part<LevelTimerHud>();
    EXPECT_EQ(hud.Object().FindAllBelow<Engine::Text>().at(0)->Value(),
              Infrastructure::TimeUtils::GetTimeString(std::floor(left), ":", true))
        << "and shows what the popup tells";
    EXPECT_EQ(CoinCount(), 240);
    Tap("Continue");
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);
    EXPECT_FALSE(IsWon());
}

TEST_F(LevelEndTest, ClosingTheGameBeforeTheRewardIsTakenKeepsTheWin) {
    EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);
    EXPECT_EQ(CoinCount(), 240);
}

TEST_F(LevelEndTest, TheFirstBombIsForgivenAndTheNextOneHasItsPrice) {
    EatTasks(1);
    EatBomb();
    game.Run(0.1f);
    EXPECT_NO_THROW(game.Do("tree RedVignette")) << "the screen flashes";
    EXPECT_ANY_THROW(game.Do("tree ProgressCanvas/Size")) << "nothing is written over the blast";
    EatTasks();
    game.Do("until popup FirstBombResurrectPopup 5");
    EXPECT_FALSE(IsWon()) << "a hole that has eaten a bomb can't win";
    Tap("Keep playing");
    EXPECT_TRUE(IsWon()) << "a list that was empty already";
    EXPECT_EQ(CoinCount(), 240);

    game.Do("until popup LevelCompletePopup 5");
    EatBomb();
    game.Run(3);
    Tap("Continue");
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2) << "a level that is won can't be lost any more";
    EXPECT_EQ(Levels().CurrentLevelLoseCount(), 0);

    EatBomb();
    game.Do("until popup ResurrectPopup 5");
    Tap("BuyButton");
    EXPECT_EQ(CoinCount(), 90);
    game.Do("until closed ResurrectPopup");
    EXPECT_FALSE(game.Do("state")["popups"].Size());
    EXPECT_NO_THROW(game.Do("tree ProgressCanvas/Size"));
}

TEST_F(LevelEndTest, TimeCanBeBoughtWhileThereAreCoins) {
    auto& time = game.Service<LevelTimeManager>();
    game.Run(time.SecondsLeft() - 0.5f);
    EXPECT_FALSE(time.TimeIsOff());
    game.Do("until popup ResurrectPopup 5");
    Tap("BuyButton");
    EXPECT_NEAR(time.SecondsLeft(), 19, 1);
    EXPECT_EQ(CoinCount(), 50);
    EXPECT_TRUE(game.Do("state").Has("music")) << "it was silent only for the question";

    game.Run(20);
    game.Do("until popup ResurrectPopup 5");
    Tap("BuyButton");
    EXPECT_EQ(CoinCount(), 50) << "too dear";
    EXPECT_TRUE(time.TimeIsOff());
}

TEST_F(LevelEndTest, ASecondChanceIsPaidOnceAlsoByWhoIsKilledAfterwards) {
    game.Run(game.Service<LevelTimeManager>().SecondsLeft() + 0.5f);
    game.Do("until popup ResurrectPopup 5");
    Tap("BuyButton");
    game.Do("pause");
    game.Restart(true);
    game.UntilScene("2_game");
    game.Run(2);
    EXPECT_EQ(CoinCount(), 50);
    EXPECT_NEAR(game.Service<LevelTimeManager>().SecondsLeft(), 19, 1);
    EXPECT_NE(game.Service<LevelOutcome>().Stage(), LevelStage::Offered);
}

// One death and one answer at a time.
TEST_F(LevelEndTest, ABombInTheLastSecondCostsOneSecondChance) {
    UseUpForgiveness();
    auto& time = game.Service<LevelTimeManager>();
    game.Run(time.SecondsLeft() - 0.5f);
    EatBomb();
    game.Do("until popup ResurrectPopup 5");
    const float left = time.SecondsLeft();
    EXPECT_GT(left, 0) << "the clock stands still from the bite on";
    game.Run(1);
    game.Do("tap BuyButton");
    game.Run(0.5f);
    EXPECT_EQ(CoinCount(), 50);
    EXPECT_FALSE(game.Do("state")["popups"].Size());
    EXPECT_LT(time.SecondsLeft(), left);
}

TEST_F(LevelEndTest, TheFirstAnswerToASecondChanceCounts) {
    auto& time = game.Service<LevelTimeManager>();
    game.Run(time.SecondsLeft() + 0.5f);
    game.Do("until popup ResurrectPopup 5");
    game.Run(1);
    Tap("Close");
    const int lives = game.Service<LifeController>().LifeAmount();
    for (const char* button : {"BuyButton", "Close", "BuyButton"}) {
        TryTap(button);
        game.Run(0.15f);
    }
    game.Run(2);
    EXPECT_EQ(CoinCount(), 50);
    EXPECT_EQ(game.Service<LifeController>().LifeAmount(), lives);
    EXPECT_FALSE(game.Do("state")["popups"].Size());
}

TEST_F(LevelEndTest, WhoHasEatenTheLastThingCanNoLongerLeaveOrDie) {
    EatTasks();
    EatBomb();
    game.Run(0.05f);
    game.Service<Features::Events::LeaveLevelRequest>().Execute();
    TryTap("Settings");
    game.Do("until popup LevelCompletePopup 5");
    game.Run(1);
    EXPECT_EQ(game.Do("state")["popups"].Size(), 1u);
    Tap("Continue");
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);
    EXPECT_EQ(CoinCount(), 240);
}

TEST_F(LevelEndTest, OnlyTheSecondCrossGivesUp) {
    UseUpForgiveness();
    int lives = game.Service<LifeController>().LifeAmount();
    EatBomb();
    game.Do("until popup ResurrectPopup 5");
    Tap("Close");
    EXPECT_EQ(Levels().CurrentLevelLoseCount(), 0);

    // Killed at this point, the game comes back to the same offer.
    game.Do("pause");
    game.Restart(true);
    game.UntilScene("2_game");
    game.Do("until popup ResurrectPopup 5");
    Tap("Close");
    Tap("Close");
    EXPECT_EQ(Levels().CurrentLevelLoseCount(), 1);
    EXPECT_EQ(game.Service<LifeController>().LifeAmount(), lives - 1);
    game.Do("until popup PreBoostersPopup 5");
    Tap("Try again");
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 1);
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

// Its seconds are added when it has flown to the clock, which takes two of them.
TEST_F(LevelEndTest, AClockThatIsEatenInTheLastSecondSavesTheLevel) {
    auto& time = game.Service<LevelTimeManager>();
    time.AddCurrentAndTotalTime(1 - static_cast<int>(std::ceil(time.SecondsLeft())));
    Engine::TaskScope clock;
    clock.Run(game.Service<Features::Boosters::StartBoosters>().ApplyAsync(BoosterType::BonusClockWinStreak,
                                                                           10, {}));
    game.Run(1.5f);
    EXPECT_EQ(game.Do("state")["popups"].Size(), 0u);
    const float left = time.SecondsLeft();
    game.Do("pause");
    game.Do("resume");
    game.Run(1.5f);
    EXPECT_EQ(game.Do("state")["popups"].Size(), 0u);
    EXPECT_GT(time.SecondsLeft(), 8);

    clock.Clear();
    game.Restart(true);
    game.Do("until popup SettingsPopup");
    EXPECT_EQ(game.Service<LevelTimeManager>().SecondsLeft(), left + 10) << "it was saved while it flew";
}

// It was falling in when the time was up, or lies beneath the hole that wakes up.
TEST_F(LevelEndTest, ABombIsHarmlessInTheFirstMomentOfASecondChance) {
    UseUpForgiveness();
    game.Run(game.Service<LevelTimeManager>().SecondsLeft() + 0.5f);
    game.Do("until popup ResurrectPopup 5");
    game.Do("tap BuyButton");
    game.Run(0.3f);
    EatBomb();
    game.Run(2);
    EXPECT_EQ(game.Service<LevelOutcome>().Stage(), LevelStage::Playing);
    EatBomb();
    EXPECT_EQ(game.Service<LevelOutcome>().Stage(), LevelStage::Dying);
}

TEST_F(LevelEndTest, OnlyABoosterFreesTheClockThatItHolds) {
    auto& time = game.Service<LevelTimeManager>();
    time.StopTimer(TimerHold::Booster);
    float left = time.SecondsLeft();
    time.SetTimerActive(TimerHold::Level);
    game.Run(1);
    EXPECT_EQ(time.SecondsLeft(), left);
    time.SetTimerActive(TimerHold::Booster);
    game.Run(1);
    EXPECT_NEAR(time.SecondsLeft(), left - 1, 0.11f);

    // The last bite, and then the freeze is over.
    time.StopTimer(TimerHold::Booster);
    time.StopTimer(TimerHold::Level);
    time.SetTimerActive(TimerHold::Booster);
    left = time.SecondsLeft();
    game.Run(1);
    EXPECT_EQ(time.SecondsLeft(), left);
}

TEST_F(LevelEndTest, ThePublisherHearsHowALevelWent) {
    auto& used = game.Service<Features::Boosters::UsedBoosters>();
    used.AddSelectedPreBoosters({BoosterType::BonusClock, BoosterType::BoostBottle});
    used.AddInGameBooster(BoosterType::TimeFreeze);
    std::vector<std::string> told = LevelReports();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0], R"(LevelStarted test 1 {"time_start":90.00,"winstreak_level":0,"type":"original",)"
                       R"("block":-1,"timer_o":90.00,"pre_game_boosters_used":""})");

    // Closed and opened again, it is still the same attempt.
    game.Do("pause");
    game.Restart(true);
    game.UntilScene("2_game");
    game.Service<Features::Boosters::UsedBoosters>().AddInGameBooster(BoosterType::TimeFreeze);
    game.Service<LevelFinishEvent>().ExecuteWithFail("test", 1, LoseReason::LevelExit,
                                                     LevelDifficulty::Default, 0);
    told = LevelReports();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(told[0].starts_with(
        R"(LevelFailed test 1 {"fail_reason":"level_exit","ingame_boosters_used":{"TimeFreeze":2},)"
        R"("pre_game_boosters_used":"BonusClock,BoostBottle","winstreak_boosters_used":{},"time_left":89,)"))
        << told[0];
}

// Where the publisher has advertisements. One that is watched adds twice the coins of a win, ten seconds or a
// life; from level 2 on one follows each won level.
class AdvertisementTest : public LevelEndTest {
protected:
    static TestLevel WithAds() {
        TestLevel level = Prices();
        level.tables["PublisherSdk"] = R"({"hasAds": true, "hasStore": true})";
        level.tables["MainMenuUnlockConfig"] = R"({"datas": [{"unlockLevelNumber": 1000}]})";
        level.tables["AdsConfig"] =
            R"({"datas": [{"interMinLvlNumber": 2, "isBannerEnabled": true,
                           "rewardedResurrectPerDay": 5, "rewardedLifePerDay": 1}],
                "bannerDatas": [{"sn": "2_game", "eos": true}]})";
        level.tables["ads_settings"] =
            R"({"tn_interstitial_popup_enabled": 1, "tn_interstitial_popup_delay": 3})";
        level.tables["LevelCompleteConfig"] =
            R"({"completeReward": [{"rewardCoinCount": 40, "adsMultiplier": 2}]})";
        std::string& chances = level.tables["ResurrectConfig"];
        chances.insert(chances.rfind('}'), R"(, "rewardResurrectDatas": [
            {"loseReason": "Timer", "resurrectNumber": 1, "resurrectAddedSeconds": 10}])");
        return level;
    }
    AdvertisementTest() : LevelEndTest(WithAds()) {}

    void Watch(const std::string& ending) {
        Tap("RewardAdsButton/Button");
        Tap(ending);
    }
    bool IsShown(const std::string& name) {
        try {
            game.Do("tree " + name);
            return true;
        } catch (const CommandFailed&) {
            return false;
        }
    }
    bool IsOffered() { return IsShown("RewardAdsButton/Button"); }
};

TEST_F(AdvertisementTest, OnlyOneWatchedToTheEndPaysForAWin) {
    EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    game.Run(1);
    Watch("Closed early");
    EXPECT_EQ(CoinCount(), 240);
    Watch("Finished");
    EXPECT_EQ(CoinCount(), 320);
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);

    EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    Tap("Continue");
    // It is announced; time in the background does not count.
    game.Do("until text 2");
    game.Do("pause");
    game.Run(60);
    game.Do("resume");
    EXPECT_FALSE(IsShown("Advertisement"));
    game.Run(2.1f);
    EXPECT_TRUE(IsShown("Advertisement"));
    auto& advertisement = game.Service<Infrastructure::Advertisement>();
    EXPECT_EQ(advertisement.InterstitialCount(), 1) << "it counts from its beginning";
    EXPECT_EQ(Levels().CurrentLevelNumber(), 2);
    Tap("Closed early");
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 3);

    EXPECT_EQ(advertisement.InterstitialCount(), 1);
    advertisement.EnablePremium();
    EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    Tap("Continue");
    Begin();
    EXPECT_EQ(Levels().CurrentLevelNumber(), 4);
}

TEST_F(AdvertisementTest, ASecondTapOnItBuysNothingBelow) {
    auto& time = game.Service<LevelTimeManager>();
    time.AddCurrentAndTotalTime(1 - static_cast<int>(time.SecondsLeft()));
    game.Do("until popup ResurrectPopup 5");
    game.Run(1);
    const int coins = CoinCount();
    Tap("RewardAdsButton/Button");
    game.Do("tap \"Closed early\"");
    game.Run(0.2f);
    Tap("BuyButton");
    EXPECT_EQ(CoinCount(), coins);
    // The same with a page for which the game lost the focus, such as the store's.
    game.Do("pause");
    game.Do("resume");
    game.Run(0.2f);
    Tap("BuyButton");
    EXPECT_EQ(CoinCount(), coins);
    Tap("BuyButton");
    EXPECT_LT(CoinCount(), coins);
}

TEST_F(AdvertisementTest, TwoQuickFingersTakeOneWayOut) {
    EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    game.Run(1);
    game.Do("tap Continue");
    game.Do("tap RewardAdsButton/Button");
    game.Run(0.5f);
    EXPECT_FALSE(IsShown("Advertisement"));
}

// Only for players who know the game well enough to rate it.
TEST_F(AdvertisementTest, TheInterfaceMakesRoomForABanner) {
    auto& advertisement = game.Service<Infrastructure::Advertisement>();
    auto room = [&] {
        game.Run(0.1f);
        return game.Service<Infrastructure::MainUIProvider>().SafeAreaTransform().OffsetMin().y;
    };
    EXPECT_EQ(room(), 0);
    advertisement.ShowRateAppPopup();
    EXPECT_GT(room(), 0);
    EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    Tap("Continue");
    Begin();
    EXPECT_GT(room(), 0);
    advertisement.EnablePremium();
    EXPECT_EQ(room(), 0);
}

TEST_F(AdvertisementTest, OneSecondChanceIsFree) {
    auto& time = game.Service<LevelTimeManager>();
    game.Run(time.SecondsLeft() + 0.5f);
    game.Do("until popup ResurrectPopup 5");
    game.Run(1);
    Watch("Finished");
    EXPECT_NEAR(time.SecondsLeft(), 9, 1);
    EXPECT_EQ(CoinCount(), 200);
    game.Run(10);
    game.Do("until popup ResurrectPopup 5");
    EXPECT_FALSE(IsOffered());
}

// Who is offered a second chance for an advertisement: the table's row has no chance in the lottery.
TEST_F(AdvertisementTest, OnlySomeAreOfferedAFreeSecondChance) {
    struct Case {
        const char* feature;
        int chance;
        bool hasPaid;
        bool isOffered;
    };
    auto& purchases = game.Service<PurchaseOfferContainer>().State();
    auto& time = game.Service<LevelTimeManager>();
    int deaths = 0;
    for (const Case& test :
         {Case{R"({})", 0, false, false}, Case{R"({})", 100, true, true},
          Case{R"({"rewardChanceOnlyPayer": true})", 0, false, true},
          Case{R"({"rewardChanceOnlyPayer": true})", 0, true, false},
          Case{R"({"rewardHideAfterPayment": true, "rewardHideAfterPaymentTimeMin": 10})", 100, true, false},
          Case{R"({"rewardHideAfterPayment": true, "rewardHideAfterPaymentTimeMin": 10})", 100, false,
               true}}) {
        SCOPED_TRACE(fmt::format("{} chance {} paid {}", test.feature, test.chance, test.hasPaid));
        ++deaths;
        game.Service<Infrastructure::ConfigProvider>().Get<ResurrectConfig>().ReplaceData(fmt::format(
            R"({{"featureDatas": [{}],
                "currencyResurrectDatas": [{{"loseReason": "Timer", "currencyResurrectNumber": {},
                                             "currency": "Coins", "resurrectAddedSeconds": 5}}],
                "rewardResurrectDatas": [{{"loseReason": "Timer", "resurrectNumber": {},
                                           "rewardChance": {}}}]}})",
            test.feature, deaths, deaths, test.chance));
        purchases.cumulativeSpendedUsd = test.hasPaid ? 5 : 0;
        purchases.purchasedInAppDataList.clear();
        if (test.hasPaid) {
            purchases.purchasedInAppDataList.push_back(
                {{}, game.Service<Infrastructure::DateTimeService>().TryGetServerTime().now});
        }
        game.Run(time.SecondsLeft() + 0.5f);
        game.Do("until popup ResurrectPopup 5");
        game.Run(1);
        EXPECT_EQ(IsOffered(), test.isOffered);
        Tap("BuyButton");
    }
}

TEST_F(AdvertisementTest, OneThatDoesNotComeIsNotCounted) {
    auto& advertisement = game.Service<Infrastructure::Advertisement>();
    const auto& placement = Infrastructure::AdsKeys::Inter::LvlComplete;
    EXPECT_TRUE(advertisement.IsAvailable(placement));
    game.Do("ads none");
    EXPECT_FALSE(game.Await(advertisement.ShowAsync(placement)));
    EXPECT_EQ(advertisement.InterstitialCount(), 0);

    // Who has bought the game without them is made known at each start.
    advertisement.EnablePremium();
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_NE(Engine::ToJson(game.Do("native")).find("enablePremium"), std::string::npos);
}

TEST_F(AdvertisementTest, OneLifeADayIsFree) {
    auto& lives = game.Service<LifeController>();
    auto& popups = game.Service<Features::Economy::LifeUiController>();
    game.Service<Wallet>().Set(CurrencyType::Life, 2, "test");
    popups.ShowBuyLifePopup();
    game.Do("until popup BuyLifePopup 5");
    game.Run(1);
    Watch("Finished");
    EXPECT_EQ(lives.LifeAmount(), 3);
    game.Do("until closed BuyLifePopup");
    popups.ShowBuyLifePopup();
    game.Do("until popup BuyLifePopup 5");
    EXPECT_FALSE(IsOffered());
    auto& time = game.Service<Infrastructure::DateTimeService>();
    time.SkipServerTime(24 * 3600);
    time.OnChange.Raise(Infrastructure::TimeChangeReason::TimeShift);
    game.Run(1.1f);
    game.Service<Wallet>().Set(CurrencyType::Life, 2, "test");
    game.Do("until closed BuyLifePopup");
    popups.ShowBuyLifePopup();
    game.Do("until popup BuyLifePopup 5");
    EXPECT_TRUE(IsOffered()) << "on the next day";
}

TEST(WonLevel, IsFeltAlthoughItsLastBiteWasFeltInTheSameMoment) {
    GameFixture game;
    game.UntilScene("2_game");
    auto bite = game.Service<LevelFinishEvent>().Subscribe(
        [] { Infrastructure::Vibrate(Infrastructure::HapticType::CExtraLight); });
    game.Do("stick 0 0");
    game.Run(0.1f);
    game.EatTasks();
    game.Do("until popup LevelCompletePopup");
    const auto& motor = dynamic_cast<Engine::RecordingMotor&>(game.Service<Engine::HapticMotor>());
    EXPECT_EQ(std::ranges::count(motor.Vibrations(), 0.8f, &Engine::RecordingMotor::Vibration::strength), 1);
}

}  // namespace
