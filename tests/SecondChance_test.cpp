// What the shop sells to a player who has just lost a level.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

// Going on costs 150 coins; the pass brings a life after a bomb, and 25 seconds when time was up.
TestLevel WithOffers() {
    return {.tables = {{"PublisherSdk", R"({"hasStore": true})"},
                       {"ResurrectConfig", R"({"currencyResurrectDatas": [
                            {"loseReason": "Bomb", "currency": "Coins", "price": 150},
                            {"loseReason": "Timer", "currency": "Coins", "price": 150,
                             "resurrectAddedSeconds": 20}]})"},
                       {"ResurrectOfferConfig", R"({"datas": [{"offerId": "qw_season_pass_offer", "order": 3},
                            {"offerId": "qw_no_ads", "order": 1}, {"offerId": "qw_best_deal_6", "order": 1},
                            {"offerId": "qw_starter_pack", "order": 2}]})"},
                       {"SeasonPassConfig", R"({"featureData": [{"en": true, "lv": 1, "count": 10}],
                            "rewards": [{"sn": 0}, {"sn": 1, "cc": 10}],
                            "bonusBankData": [{"convert": 20, "apply": 50, "max": 120}]})"},
                       {"InAppConfig", R"({"datas": [
                            {"id": "qw_season_pass_offer", "group": "BestDeal", "price": 2,
                             "purchaseOfferUiType": "Complex", "rewardJson":
                             "{\"fullSeasonPassPremium\":true,\"resurrectReward\":true,)"
                                       R"(\"resurrectTimeRewardSec\":25}"},
                            {"id": "qw_starter_pack", "group": "BestDeal", "price": 2,
                             "purchaseOfferUiType": "Complex", "oneTimeOffer": true, "rewardJson":
                             "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"},
                            {"id": "qw_no_ads", "group": "NoAds", "price": 5,
                             "purchaseOfferUiType": "Complex", "rewardJson": "{\"noAdsIncluded\":true}"}]})"}}};
}

class SecondChanceTest : public testing::Test {
protected:
    SecondChanceTest() {
        game.UntilScene("2_game");
        // The first bomb of all is forgiven.
        game.Service<Features::Economy::LifeController>().UseBombResurrect();
        game.Do("stick 0 0");
        game.Run(0.1f);
        game.Service<Wallet>().Set(CurrencyType::Coins, 150, "test");
    }
    void LoseToTheClock() {
        game.Run(Clock().SecondsLeft() + 0.5f);
        game.Do("until popup ResurrectPopup 5");
    }
    std::vector<std::string> ShownOffers() {
        std::vector<std::string> shown;
        const Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event.Has("name") && event["name"].AsText() == "iap_offer")
                shown.push_back(event["tag"].AsText());
        }
        return shown;
    }
    void FindThePass() {
        for (int i = 0; i < 2; ++i) {
            game.Do("drag 400 700 100 700 0.2");
            game.Run(1);
        }
        game.Do("tap \"Buy qw_season_pass_offer\"");
        game.Do("until popup SeasonPassPurchasePopup");
    }
    void BuyThePass() {
        FindThePass();
        game.Do("tap Tray/Buy");
        game.Do("until popup SeasonPassOfferRewardPopup");
    }
    Features::Level::LevelTimeManager& Clock() { return game.Service<Features::Level::LevelTimeManager>(); }

    GameFixture game{1, WithOffers()};
};

TEST_F(SecondChanceTest, TheShopsOffersTakeTurnsAndGoWhenTheyAreBought) {
    LoseToTheClock();
    game.Run(21);
    EXPECT_THAT(ShownOffers(), ElementsAre("qw_no_ads", "qw_starter_pack", "qw_season_pass_offer",
                                           "qw_starter_pack", "qw_no_ads"));
    game.Run(5);
    game.Do("tap \"Buy qw_starter_pack\"");
    game.Do("until popup RewardApplyPopup");
    game.Run(5);
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");
    ShownOffers();
    game.Run(11);
    EXPECT_THAT(ShownOffers(), UnorderedElementsAre("qw_season_pass_offer", "qw_no_ads"));
    EXPECT_TRUE(Clock().TimeIsOff()) << "what brings no second chance leaves the question open";
}

TEST_F(SecondChanceTest, WhoBuysTheSeasonPassPlaysOn) {
    game.EatBomb();
    game.Do("until popup ResurrectPopup 5");
    game.Run(1);
    game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../second-chance.png");
    const float left = Clock().SecondsLeft();
    BuyThePass();
    EXPECT_EQ(Clock().SecondsLeft(), left) << "the clock waits while the player is thanked";
    EXPECT_EQ(game.Do("state")["popups"].Size(), 1u);
    EXPECT_EQ(game.Service<Wallet>().GetCount(CurrencyType::Coins), 150);
}

// The store takes its time, or is silent and remembers the purchase.
class SlowStoreTest : public SecondChanceTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, SlowStoreTest, testing::Values("late", "silent"));

TEST_P(SlowStoreTest, WhoHasPaidIsNotAskedAgain) {
    LoseToTheClock();
    FindThePass();
    game.Do(std::string("store ") + GetParam());
    game.Do("tap Tray/Buy");
    game.Do("until text \"One moment...\" 1");
    for (const char* button : {"BuyButton", "ResurrectPopup/Content/Tray/Close"}) {
        for (int i = 0; i < 5; ++i) {
            game.Do(std::string("tap ") + button);
            game.Run(1);
        }
    }
    EXPECT_EQ(Clock().SecondsLeft(), 0);
    // A finger that goes on tapping buys nothing when the store is given up.
    for (int i = 0; i < 150 && game.Service<Infrastructure::PopupService>().IsPopupOpened("ResurrectPopup");
         ++i) {
        game.Do("tap BuyButton");
        game.Run(0.15f);
    }
    EXPECT_NEAR(Clock().SecondsLeft(), 25, 0.2);
    EXPECT_EQ(game.Service<Wallet>().GetCount(CurrencyType::Coins), 150);
}

// The phone ended the game behind the store's page. The store tells of the pass before the level is there, soon after
// or much later.
class ClosedBehindStoreTest : public SecondChanceTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(, ClosedBehindStoreTest, testing::Values("success", "network", "late"));

TEST_P(ClosedBehindStoreTest, ThePassLetsTheLevelGoOnWhenThePlayerIsThere) {
    LoseToTheClock();
    FindThePass();
    game.Do("store silent");
    game.Do("tap Tray/Buy");
    game.Do("until text \"One moment...\" 1");
    game.Do("pause");
    game.Restart(true);
    game.Do(std::string("store ") + GetParam());
    for (const char* command : {"server up", "frames 8", "frames 1 0.4"})
        game.Do(command);  // a level takes its time
    game.UntilScene("2_game");
    game.Run(2);
    game.Do("store success");
    if (game.Service<Infrastructure::PopupService>().IsPopupOpened("ResurrectPopup"))
        game.Do("tap BuyButton");
    game.Do("until popup SeasonPassOfferRewardPopup 30");
    game.Run(5);
    EXPECT_EQ(game.Service<Wallet>().GetCount(CurrencyType::Coins), 150);
    EXPECT_EQ(Clock().SecondsLeft(), 25);
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
    game.Run(5);
    game.Do("tap Collect");
    game.Run(3);
    EXPECT_NEAR(Clock().SecondsLeft(), 22, 1);
}

// The record of a purchase that was never paid stays, as the store may still tell of it.
TEST_F(SecondChanceTest, NobodyWaitsForAPurchaseThatWasGivenUpLongAgo) {
    game.Service<Infrastructure::PurchaseSystem::PurchaseOfferContainer>().State().inAppsInProgress = {
        {.inAppOfferId = Infrastructure::PurchaseSystem::OfferId::qw_season_pass_offer,
         .source = Infrastructure::PurchaseSystem::ShopOpenSource::ResurrectPopup}};
    game.Run(Clock().SecondsLeft() - 5);
    game.Do("pause");
    game.Restart(true);
    game.Do("store network");
    game.Do("until popup SettingsPopup");  // the level was interrupted
    game.Do("tap Close");
    game.Do("until closed SettingsPopup");
    game.Do("stick 0 0");
    game.Do("until popup ResurrectPopup 10");
    game.Run(1);
    game.Do("tap BuyButton");
    game.Do("until closed ResurrectPopup 2");
    EXPECT_GT(Clock().SecondsLeft(), 15);
}

TEST_F(SecondChanceTest, NobodyWaitsForAPurchaseThatTheStoreDoesNotKnow) {
    game.Service<Infrastructure::PurchaseSystem::PurchaseOfferContainer>().State().inAppsInProgress = {
        {.inAppOfferId = Infrastructure::PurchaseSystem::OfferId::qw_season_pass_offer,
         .source = Infrastructure::PurchaseSystem::ShopOpenSource::ResurrectPopup}};
    game.Do("pause");
    game.Restart(true);
    game.Do("until popup SettingsPopup");  // the level was interrupted
    game.Run(1);
    game.Do("tap Close");
    game.Do("until closed SettingsPopup");
    game.Do("stick 0 0");
    LoseToTheClock();
    game.Do("pause");
    game.Restart(true);
    game.Do("store network");
    game.Do("until popup ResurrectPopup 10");
    game.Run(1);
    game.Do("tap BuyButton");
    game.Do("until closed ResurrectPopup 2");
}

TEST_F(SecondChanceTest, AStoreThatFailsLeavesTheQuestionOpen) {
    LoseToTheClock();
    FindThePass();
    game.Do("store cancel");
    game.Do("tap Tray/Buy");
    game.Do("until closed SeasonPassPurchasePopup");
    game.Run(1);
    game.Do("tap BuyButton");
    game.Do("until closed ResurrectPopup 2");
    EXPECT_EQ(game.Service<Wallet>().GetCount(CurrencyType::Coins), 0);
    EXPECT_GT(Clock().SecondsLeft(), 15);
}

TEST_F(SecondChanceTest, AnOfferIsNotBoughtByATapForTheOneBefore) {
    LoseToTheClock();
    for (int i = 0; i < 500 && ShownOffers() != std::vector<std::string>{"qw_starter_pack"}; ++i)
        game.Run(0.02f);
    game.Run(0.3f);  // it slides in
    for (int coins : {150, 160}) {
        game.Do("tap \"Buy qw_starter_pack\"");
        game.Run(1);
        EXPECT_EQ(game.Service<Wallet>().GetCount(CurrencyType::Coins), coins);
    }
}

// A tap repeated after such a time was meant for what lay there before.
TEST_F(SecondChanceTest, IsNeitherBoughtNorGivenUpByASecondTap) {
    LoseToTheClock();
    game.Do("drag 400 700 100 700 0.2");
    game.Run(1);
    game.Do("tap \"Buy qw_starter_pack\"");
    game.Do("until popup RewardApplyPopup");
    game.Run(4);
    const Engine::JsonValue offer = game.Do("tree BuyButton");
    auto side = [&](size_t i) { return Engine::JsonNode(offer)["rectangle"][i].AsDouble(); };
    const std::string tap = fmt::format("tap {} {}", side(0) + side(2) / 2, side(1) + side(3) / 2);
    for (int i = 0; i < 4; ++i) {
        game.Do(tap);
        game.Run(0.2f);
    }
    game.Do("until popup ResurrectPopup 2");
    game.Do("tap Close");
    game.Run(0.7f);
    game.Do("tap Close");
    game.Run(1);
    EXPECT_EQ(game.Do("state")["popups"].Size(), 1u);
    EXPECT_EQ(game.Service<Wallet>().GetCount(CurrencyType::Coins), 160);
}

// The first cross costs nothing and answers as soon as the popup stands still; the second gives up.
TEST_F(SecondChanceTest, OnlyTheCrossThatGivesUpMakesThePlayerWait) {
    auto& popups = game.Service<Infrastructure::PopupService>();
    game.Run(Clock().SecondsLeft() - 0.1f);
    while (!popups.IsPopupOpened("ResurrectPopup")) game.Do("frames 1");
    for (int page = 0; page < 2; ++page) {
        game.Run(0.45f);
        game.Do("tap Close");
        EXPECT_NO_THROW(game.Do("until text \"Stop now and you lose your coins and life\" 0.1"));
    }
    game.Run(0.5f);
    game.Do("tap Close");
    game.Do("until closed ResurrectPopup 1");
}

// Endless lives end while the question is open, and the player answers in that very second.
TEST_F(SecondChanceTest, CostsNoLifeThatWasNotNamed) {
    auto& lives = game.Service<Features::Economy::LifeController>();
    LoseToTheClock();
    lives.AddInfiniteLifeTime(1);
    game.Run(1);
    game.Do("tap Close");
    game.Run(1.4f);  // not just when the next second is told
    game.Service<Infrastructure::DateTimeService>().SkipServerTime(61);
    game.Do("tap Close");
    game.Run(0.3f);
    EXPECT_EQ(lives.LifeAmount(), 5);
    EXPECT_NO_THROW(game.Do("tree \"Stop now and you lose your coins and life\""));
    game.Run(1);
    game.Do("tap Close");
    game.Do("until closed ResurrectPopup 1");
    EXPECT_EQ(lives.LifeAmount(), 4);
}

// The shop's cross and that of the second chance lie near each other.
TEST_F(SecondChanceTest, IsNotGivenUpByASecondTapOnTheShopsCross) {
    game.Service<Wallet>().Set(CurrencyType::Coins, 0, "test");
    LoseToTheClock();
    game.Do("tap ResurrectPopup/Content/Tray/Close");  // what is lost; the next tap would lose it
    game.Run(2);
    game.Do("tap BuyButton");
    game.Do("until popup ShopPopup 2");
    game.Do("tap ShopPopup/Page/Head/Close");
    game.Do("until closed ShopPopup 1");
    game.Do("tap ResurrectPopup/Content/Tray/Close");
    game.Run(1);
    EXPECT_TRUE(game.Service<Infrastructure::PopupService>().IsPopupOpened("ResurrectPopup"));
}

TEST_F(SecondChanceTest, TheSeasonPassBringsTimeWhereThatWasMissing) {
    LoseToTheClock();
    BuyThePass();
    EXPECT_EQ(Clock().SecondsLeft(), 25);
}

TEST(SecondChance, IsOfferedAgainWhenNoTimeWasLeftAfterABomb) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Service<Features::Economy::LifeController>().UseBombResurrect();
    game.Do("coins 5000");
    game.Do("stick 0 0");
    game.Run(0.1f);
    game.Run(game.Service<Features::Level::LevelTimeManager>().SecondsLeft() - 0.1f);
    game.EatBomb();
    game.Do("until popup ResurrectPopup 5");
    game.Run(1);
    game.Do("tap BuyButton");
    game.Run(1);
    EXPECT_NO_THROW(game.Do("until popup ResurrectPopup 5"));
}

}  // namespace
