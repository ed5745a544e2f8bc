#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"
#include "engine/ui/Text.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/economy/wallet/PriceTag.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/target_markers/TargetMarkers.h"
#include "quarrow/journey/lost/PreBoosterInGamePopupController.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Boosters;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using enum Features::Level::CollectableType;

// Two of each booster, open from the first level.
std::string Table() {
    auto booster = [](BoosterType type, float value, float seconds) {
        return BoosterData{.type = type,
                           .startCount = 2,
                           .boostedValue = value,
                           .unlockLevel = 1,
                           .buyCount = 3,
                           .buyPrice = 100,
                           .durationSec = seconds};
    };
    return Engine::ToJson(StartBoosterDataConfig{
        .common = {{.preBoosterAnimDelaySec = 0.2f, .preBoosterAnimSec = 2}},
        .preBoosters = {booster(BoosterType::BonusClock, 15, 0), booster(BoosterType::BoostBottle, 30, 0)},
        .inGameBoosters = {booster(BoosterType::TimeFreeze, 0, 4), booster(BoosterType::SizeBooster, 2, 3),
                           booster(BoosterType::ObjectFinder, 3, 5),
                           booster(BoosterType::SuperMagnet, 0, 3)}});
}

std::string WithFree(BoosterType type) {
    std::string table = Table();
    const std::string_view flag = R"("isFreeOnUnlockLevel":false)";
    size_t place = table.find(flag, table.find(Engine::EnumName(type)));
    return table.replace(place, flag.size(), R"("isFreeOnUnlockLevel":true)");
}

class BoostersTest : public testing::Test {
protected:
    BoostersTest() { game.UntilScene("2_game"); }

    BoostersManager& Boosters() { return game.Service<BoostersManager>(); }
    BoosterModel& Model(BoosterType type) { return *Boosters().FindModel(type); }
    BoosterStateType StateOf(BoosterType type) {
        Boosters().RefreshBoosterState(Model(type));
        return Model(type).CurrentState();
    }
    double Ask(const char* what) { return game.Do("state")[what].AsDouble(); }
    double RunningFor(const char* booster) {
        Engine::JsonValue state = game.Do("state");
        Engine::JsonNode left = state["runningBoosters"][booster];
        return left.IsNull() ? 0 : left.AsDouble();
    }
    float HoleScale() {
        return game.Service<Features::Level::CharacterManager>().GetViewRoot().GetTransform().Scale().x;
    }
    void Touch() {
        game.Do("stick 0 0");
        game.Run(0.1f);
        game.Do("stick off");
    }
    void LoadLevelAgain() {
        game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
        game.Run(1);
        game.UntilScene("2_game");
    }

    GameFixture game{1, {.tables = {{"BoosterConfig", Table()}}}};
};

// A booster is the first thing that the player touches, and a call comes in that very frame.
TEST_F(BoostersTest, AreNotLostWhenTheyBeginALevelThatIsPutAway) {
    game.Do("tap TimeFreeze");
    while (RunningFor("TimeFreeze") == 0) game.Do("frames 1");
    game.Do("pause");
    game.Restart(true);
    game.Do("until popup SettingsPopup");
    EXPECT_GT(RunningFor("TimeFreeze"), 0);
}

TEST_F(BoostersTest, AFreezeStopsTheClockAndSurvivesAKilledGame) {
    Touch();
    game.Run(1);
    game.Do("tap TimeFreeze");
    game.Run(1);
    const double left = Ask("secondsLeft");
    game.Run(1);
    EXPECT_EQ(Ask("secondsLeft"), left);
    EXPECT_EQ(Model(BoosterType::TimeFreeze).CurrentCount(), 1);
    game.Do("tap TimeFreeze");
    game.Run(0.5f);
    EXPECT_EQ(Model(BoosterType::TimeFreeze).CurrentCount(), 1) << "it runs already";
    game.Do("pause");

    game.Restart(true);
    game.Do("until popup SettingsPopup");
    game.Run(2);
    EXPECT_EQ(RunningFor("TimeFreeze"), 2) << "1.6 seconds, as the snapshot has it; the open settings pause";
    game.Do("tap Close");
    game.Do("until closed SettingsPopup");
    game.Run(1.5f);
    EXPECT_EQ(Ask("secondsLeft"), left);
    game.Run(2);
    EXPECT_LT(Ask("secondsLeft"), left - 1);
    EXPECT_EQ(Model(BoosterType::TimeFreeze).CurrentCount(), 1);
}

TEST_F(BoostersTest, RunOnlyWhileTheHoleCanMove) {
    auto begin = [&] {
        Boosters().SetSelectedPreBoosters({BoosterType::BonusClock});
        LoadLevelAgain();
        game.Do("tap SuperMagnet");  // while the clock flies in
        game.Run(1);
    };
    begin();
    game.Do("pause");
    game.Restart(true);
    game.UntilScene("2_game");
    EXPECT_EQ(Model(BoosterType::SuperMagnet).CurrentCount(), 2) << "it hadn't helped yet";

    begin();
    // Who looks at the settings meanwhile can't move sooner.
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup");
    game.Do("tap Close");
    game.Do("stick 0 -1");
    game.Do("frames 20");
    const double z = game.Do("state")["hole"]["position"][2].AsDouble();
    for (int i = 0; i < 200 && RunningFor("SuperMagnet") == 0; ++i) game.Do("frames 1");
    EXPECT_NEAR(game.Do("state")["hole"]["position"][2].AsDouble(), z, 0.2);
    EXPECT_GT(RunningFor("SuperMagnet"), 2.8);
    EXPECT_EQ(Model(BoosterType::SuperMagnet).CurrentCount(), 1);

    game.EatBomb();
    const double left = RunningFor("SuperMagnet");
    game.Do("until popup FirstBombResurrectPopup");
    EXPECT_EQ(RunningFor("SuperMagnet"), left);
    game.Do("tap \"Keep playing\"");
    game.Run(1);
    EXPECT_LT(RunningFor("SuperMagnet"), left);
}

// Who leaves the level there has used nothing and loses nothing.
TEST_F(BoostersTest, OneThatWaitsDoesSoBehindTheSettingsToo) {
    Boosters().SetSelectedPreBoosters({BoosterType::BonusClock});
    LoadLevelAgain();
    game.Do("tap SuperMagnet");
    game.Do("tap Settings");
    game.Run(5);
    EXPECT_EQ(Model(BoosterType::SuperMagnet).CurrentCount(), 2);
    EXPECT_EQ(Model(BoosterType::BonusClock).CurrentCount(), 2);
    game.Do("tap Close");
    game.Run(1);
    EXPECT_GT(RunningFor("SuperMagnet"), 0);
}

// The slot's picture sinks first, and by then the hole is dead.
TEST_F(BoostersTest, OneThatIsTappedInTheLastMomentStaysInStock) {
    Touch();
    game.Do("tap TimeFreeze");
    game.EatBomb();
    game.Run(0.5f);
    EXPECT_EQ(Model(BoosterType::TimeFreeze).CurrentCount(), 2);

    game.Reinstall();
    game.UntilScene("2_game");
    Touch();
    game.Run(static_cast<float>(Ask("secondsLeft")) - 0.5f);
    for (int i = 0; i < 60 && Ask("secondsLeft") > 0.1; ++i) game.Do("frames 1");
    game.Do("frames 3");
    game.Do("tap TimeFreeze");
    game.Run(0.5f);
    EXPECT_EQ(Ask("secondsLeft"), 0);
    EXPECT_EQ(Model(BoosterType::TimeFreeze).CurrentCount(), 2);
}

// It closes an advertisement, a web page or the store.
TEST_F(BoostersTest, AreNotUsedByASecondTapOnWhatLayOverThem) {
    Touch();
    game.Do("pause");
    game.Do("resume");
    for (int left : {2, 1}) {
        game.Run(0.2f);
        game.Do("tap SuperMagnet");
        game.Run(1);
        EXPECT_EQ(Model(BoosterType::SuperMagnet).CurrentCount(), left);
    }
}

TEST_F(BoostersTest, AGrownHoleIsAsLargeAsBeforeAfterwardsAlsoTheLargest) {
    Touch();
    auto grow = [&] {
        game.Do("tap SizeBooster");
        game.Run(2);
        float grown = HoleScale();
        game.Run(2.5f);
        return grown;
    };
    const float small = HoleScale();
    EXPECT_GT(grow(), small * 1.5f);
    EXPECT_FLOAT_EQ(HoleScale(), small);

    game.Service<Features::Events::ExperienceAddRequest>().RequestAdd({}, 100000);
    game.Run(2);
    const float largest = HoleScale();
    EXPECT_FLOAT_EQ(grow(), largest);
    EXPECT_FLOAT_EQ(HoleScale(), largest);
}

TEST_F(BoostersTest, TheFinderMarksTheNextThingForEachThatIsEaten) {
    Touch();
    game.Do("tap ObjectFinder");
    game.Run(0.5f);
    auto marked = [&] {
        const auto& root =
            game.Service<Infrastructure::MainUIProvider>().Part<Features::Level::TargetMarkersRoot>();
        return root.Object().FindAllBelow<Features::Level::PoolableTargetView>().size();
    };
    EXPECT_EQ(marked(), 3u);
    const auto& berries = game.Service<Features::Level::ItemCollectManager>().GetItems().at(StrawberrySmile);
    const auto& lemons = game.Service<Features::Level::ItemCollectManager>().GetItems().at(LemonSmile);
    auto eatAllBut = [&](const auto& items, size_t count) {
        while (items.size() > count) {
            Features::Level::CollectableItem* item = items.begin()->second;
            game.Service<Features::Events::CollectItemEvent>().Execute(item);
        }
        game.Run(0.2f);
    };
    eatAllBut(lemons, 1);
    EXPECT_EQ(marked(), 3u);
    eatAllBut(berries, 1);
    EXPECT_EQ(marked(), 2u);
    game.Run(5);
    EXPECT_EQ(marked(), 0u);
}

TEST_F(BoostersTest, TheMagnetFeedsAHoleThatStandsStill) {
    game.Do("stick 0 1");
    game.Run(0.6f);
    game.Do("stick off");
    game.Run(1);
    auto left = [&] { return game.Do("state")["items"]["StrawberrySmile"].AsInt(); };
    const auto before = left();
    game.Do("tap SuperMagnet");
    game.Run(2);
    const auto after = left();
    EXPECT_LT(after, before);
    game.Run(3);
    EXPECT_EQ(RunningFor("SuperMagnet"), 0);
}

// Chosen ones are used up by the first touch, and free ones not at all.
TEST_F(BoostersTest, WhatWasChosenBeforeALevelActsWhenItAppears) {
    Boosters().SetSelectedPreBoosters({BoosterType::BonusClock});
    Boosters().AddInfiniteBooster(BoosterType::BoostBottle, 10);
    LoadLevelAgain();
    game.Run(4);
    EXPECT_EQ(Ask("secondsLeft"), 105);
    EXPECT_EQ(game.Do("state")["hole"]["size"].AsInt(), 2);
    EXPECT_EQ(Model(BoosterType::BonusClock).CurrentCount(), 2);
    Touch();
    EXPECT_EQ(Model(BoosterType::BonusClock).CurrentCount(), 1);
    EXPECT_EQ(Model(BoosterType::BoostBottle).CurrentCount(), 2);

    const double left = Ask("secondsLeft");
    LoadLevelAgain();
    game.Run(4);
    EXPECT_EQ(Ask("secondsLeft"), left);
    EXPECT_EQ(game.Do("state")["hole"]["size"].AsInt(), 2) << "a level that goes on has had its own";
}

TEST_F(BoostersTest, AreBoughtWhenNoneIsLeft) {
    Touch();
    Model(BoosterType::TimeFreeze).Increase(-2);
    EXPECT_EQ(StateOf(BoosterType::TimeFreeze), BoosterStateType::NeedBuy);
    auto& wallet = game.Service<Wallet>();
    wallet.Set(CurrencyType::Coins, 99, "test");
    game.Do("tap TimeFreeze");
    game.Do("until popup BoosterBuyPopup");
    auto isRed = [&popups = game.Service<Infrastructure::MainUIProvider>().PopupRoot()] {
        const auto& button = popups.FindBelow<Features::Economy::PriceTag>()->Object();
        return button.FindBelow<Engine::Text>()->Value().find("<color=") != std::string::npos;
    };
    EXPECT_TRUE(isRed());
    game.Do("tap Buy");
    game.Run(0.5f);
    const std::string drawn = Engine::ToJson(game.Do("tree"));
    ASSERT_NE(drawn.find("Not enough"), std::string::npos);
    EXPECT_GT(drawn.find("Not enough"), drawn.find("BoosterBuyPopup")) << "the reason lies below the popup";
    game.Run(0.5f);
    EXPECT_EQ(wallet.GetCount(CurrencyType::Coins), 99);
    wallet.Set(CurrencyType::Coins, 100, "test");
    EXPECT_FALSE(isRed()) << "it follows the wallet";
    game.Do("tap Buy");
    game.Do("until closed BoosterBuyPopup");
    EXPECT_EQ(wallet.GetCount(CurrencyType::Coins), 0);
    EXPECT_EQ(Model(BoosterType::TimeFreeze).CurrentCount(), 3);
    game.Do("tap TimeFreeze");
    game.Run(0.5f);
    EXPECT_GT(RunningFor("TimeFreeze"), 0);
}

// All of a thank-you's page takes taps, and the boosters lie under it.
TEST_F(BoostersTest, ASecondTapOnAThankYouUsesNone) {
    Touch();
    const Engine::JsonValue slot = game.Do("tree TimeFreeze");
    const Engine::JsonNode place = slot["rectangle"];
    const std::string tap = fmt::format("tap {} {}", place[0].AsDouble() + place[2].AsDouble() / 2,
                                        place[1].AsDouble() + place[3].AsDouble() / 2);
    Engine::TaskScope tasks;
    tasks.Run(game.Service<Features::Economy::UnseenRewards>().ShowNowAsync(
        {{.rewards = {{.currencyOfferRewards = {{CurrencyType::Coins, 5}}}}}}));
    game.Do("until popup RewardApplyPopup");
    game.Run(4);
    game.Do(tap);
    game.Do("until closed RewardApplyPopup 1");
    game.Do(tap);
    game.Run(0.5f);
    EXPECT_EQ(RunningFor("TimeFreeze"), 0);
    game.Run(0.5f);
    game.Do(tap);
    game.Run(0.5f);
    EXPECT_GT(RunningFor("TimeFreeze"), 0);
}

TEST_F(BoostersTest, FreeTimeAddsUpAndRunsOut) {
    auto pass = [&](double seconds) {
        game.Service<Infrastructure::DateTimeService>().SkipServerTime(seconds);
        game.Run(0.1f);
    };
    BoosterModel& bottle = Model(BoosterType::BoostBottle);
    bottle.Increase(-2);
    Boosters().AddInfiniteBooster(BoosterType::BoostBottle, 10);
    pass(300);
    Boosters().AddInfiniteBooster(BoosterType::BoostBottle, 60);
    EXPECT_NEAR(Boosters().GetInfiniteSecondsLeft(bottle), 3900, 5);
    EXPECT_EQ(bottle.CurrentState(), BoosterStateType::Infinite);
    pass(4000);
    EXPECT_EQ(bottle.CurrentState(), BoosterStateType::NeedBuy) << "by itself";
    Boosters().AddInfiniteBooster(BoosterType::BoostBottle, 1);
    EXPECT_NEAR(Boosters().GetInfiniteSecondsLeft(bottle), 60, 5);
}

TEST_F(BoostersTest, ALostLevelIsTriedAgainWithWhatWasPicked) {
    auto pick = [&](const char* booster) {
        game.Do(std::string("tap ") + booster);
        game.Run(0.5f);
    };
    Model(BoosterType::BoostBottle).Increase(-2);
    game.Service<PreBoosterInGamePopupController>().ShowPopup();
    game.Do("until popup PreBoostersPopup");
    game.Run(1);
    pick("BonusClock");
    pick("BonusClock");
    pick("BoostBottle");
    game.Do("until popup BoosterBuyPopup");
    game.Run(1);
    game.Do("tap Buy");
    game.Do("until closed BoosterBuyPopup");
    game.Do("until popup PreBoostersPopup");
    pick("BoostBottle");
    game.Do("tap Start");
    game.Run(1);
    game.UntilScene("2_game");
    game.Run(4);
    EXPECT_EQ(Ask("secondsLeft"), 90) << "picked twice: not picked";
    EXPECT_EQ(game.Do("state")["hole"]["size"].AsInt(), 2);
    Touch();
    EXPECT_EQ(Model(BoosterType::BonusClock).CurrentCount(), 2);
    EXPECT_EQ(Model(BoosterType::BoostBottle).CurrentCount(), 2);
}

TEST_F(BoostersTest, OneThatAnUpdateBringsBeginsWithTheNextStart) {
    std::string table = Table();
    const size_t bottle = table.rfind('{', table.find("BoostBottle"));
    const size_t comma = table.rfind(',', bottle), end = table.find('}', bottle) + 1;
    game.UpdateRemoteTable("BoosterConfig", table.substr(0, comma) + table.substr(end));
    game.UpdateRemoteTable("MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})");
    game.Restart();
    game.UntilScene("1_meta");
    game.UpdateRemoteTable("BoosterConfig", table);
    LoadLevelAgain();
    game.Service<Infrastructure::SceneLoadController>().LoadMetaScene();
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("tap \"Play level 1\"");
    game.Do("until popup PreBoostersPopup");
    EXPECT_NO_THROW(game.Do("tree BonusClock"));
    EXPECT_THROW(game.Do("tree BoostBottle"), CommandFailed);
}

// Of what is picked in the menu only the free booster is still picked when the popup comes again.
TEST_F(BoostersTest, TheMenusPopupKeepsAFreePick) {
    game.UpdateRemoteTable("BoosterConfig", WithFree(BoosterType::BoostBottle));
    game.UpdateRemoteTable("MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})");
    game.Restart();
    game.UntilScene("1_meta");
    auto open = [&] {
        game.Do("tap \"Play level 1\"");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
    };
    open();
    for (const char* booster : {"BoostBottle", "BonusClock", "BoostBottle"}) {
        game.Do(std::string("tap ") + booster);
        game.Run(0.5f);
    }
    game.Do("tap Close");
    game.Do("until closed PreBoostersPopup");
    open();
    game.Do("tap Play");
    game.UntilScene("2_game");
    game.Run(4);
    EXPECT_EQ(game.Do("state")["hole"]["size"].AsInt(), 2);
    EXPECT_EQ(Ask("secondsLeft"), 90);
    Touch();
    EXPECT_EQ(Model(BoosterType::BoostBottle).CurrentCount(), 2);
}

// The table opens everything on the first level.
TEST_F(BoostersTest, AreFreeOnTheLevelThatUnlocksThemUntilItIsLost) {
    std::string table = WithFree(BoosterType::SuperMagnet);
    size_t level = table.find("\"unlockLevel\":1", table.find("TimeFreeze"));
    table.replace(level, 15, "\"unlockLevel\":2");
    game.UpdateRemoteTable("BoosterConfig", table);
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_EQ(StateOf(BoosterType::TimeFreeze), BoosterStateType::Locked);
    game.Do("tap TimeFreeze");
    game.Do("tap SuperMagnet");
    game.Run(0.5f);
    EXPECT_EQ(RunningFor("TimeFreeze"), 0);
    EXPECT_GT(RunningFor("SuperMagnet"), 0);
    EXPECT_EQ(Model(BoosterType::SuperMagnet).CurrentCount(), 2);
    game.Service<Features::Level::LevelService>().RegisterLose();
    EXPECT_EQ(StateOf(BoosterType::SuperMagnet), BoosterStateType::Ready);
}

// An update that brings a booster may also reward with it at once.
TEST(BoostersUpdate, ANewOneIsKeptForTheNextStart) {
    std::string table = Table();
    const size_t begin = table.rfind(",{", table.find("SuperMagnet"));
    const std::string without = table.substr(0, begin) + table.substr(table.find('}', begin) + 1);
    GameFixture game(1, {.tables = {{"BoosterConfig", without}}});
    game.UntilScene("2_game");
    game.UpdateRemoteTable("BoosterConfig", table);
    game.WinLevel();
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_THROW(game.Do("tree SuperMagnet"), CommandFailed) << "a slot that would take no tap";
    const Features::Economy::ComplexReward reward{.boosterRewards = {{BoosterType::SuperMagnet, 5}}};
    game.Service<Features::Economy::RewardApplyController>().ApplyComplexReward(reward, "test");
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_EQ(game.Service<BoostersManager>().FindModel(BoosterType::SuperMagnet)->CurrentCount(), 2 + 5);
    game.Do("tree SuperMagnet");
}

}  // namespace
