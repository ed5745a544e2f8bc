// The shop as players go through it, and the road of a purchase through everything that can go wrong. A
// picture of the shop stands beside the test program.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/Random.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "stand_ins/publisher_sdk/Publisher.h"

namespace {

using namespace Infrastructure;
using namespace PurchaseSystem;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using StandIns::StoreMood;

constexpr const char* Table = R"({"datas": [
    {"id": "qw_coins_header", "isDecorative": true},
    {"id": "qw_coins_gold_1", "group": "Currency", "price": 1,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"},
    {"id": "qw_coins_gold_2", "group": "Currency", "price": 1,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"},
    {"id": "qw_coins_gold_3", "group": "Currency", "price": 1,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"},
    {"id": "qw_best_deal_1", "group": "BestDeal", "firstRewardMultiplierPercent": 150,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"},
    {"id": "qw_no_ads", "group": "NoAds", "productType": "NonConsumable", "price": 5, "oneTimeOffer": true,
     "rewardJson": "{\"noAdsIncluded\":true}"},
    {"id": "qw_rewarded_coins", "type": "RewardedAd", "group": "Currency", "limitedPurchasePerCycle": true,
     "purchasePerCycleLimit": 2, "hideOnPurchaseLimitReached": true,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"}]})";

// A game with a store that is as unkind as a real one.
class PurchaseTest : public testing::Test {
protected:
    PurchaseTest() { game.UntilScene("2_game"); }
    void Kill() {
        game.Restart(true);
        game.UntilScene("2_game");
        game.Run(2);
    }
    void Buy(StoreMood mood = StoreMood::success, OfferId id = OfferId::qw_coins_gold_1) {
        Store().Meet(mood);
        game.Service<PurchaseManager>().InitiatePurchase(id, OpeningMethod::Yourself, "test");
    }
    int Coins() { return game.Service<Wallet>().GetCount(CurrencyType::Coins); }
    StandIns::StandInStore& Store() { return game.Game().Publisher().store; }
    PurchaseOfferContainer& Offers() { return game.Service<PurchaseOfferContainer>(); }

    GameFixture game{1, {.tables = {{"InAppConfig", Table}, {"PublisherSdk", R"({"hasStore": true})"}}}};
};

TEST_F(PurchaseTest, ArrivesOnceWhateverTheStoreDoes) {
    using enum StoreMood;
    struct Case {
        StoreMood mood;
        int coinsAtOnce, coinsInTheEnd;
    };
    for (auto [mood, coinsAtOnce, coinsInTheEnd] : {Case{success, 10, 10},
                                                    {cancel, 0, 0},
                                                    {pending, 0, 10},
                                                    {error, 0, 0},
                                                    {network, 0, 0},
                                                    {late, 0, 10},
                                                    {twice, 10, 10},
                                                    {unconfirmed, 10, 10},
                                                    {silent, 0, 10}}) {
        SCOPED_TRACE(Engine::EnumName(mood));
        const int before = Coins();
        Buy(mood);
        game.Run(1);
        EXPECT_EQ(Coins() - before, coinsAtOnce);
        Kill();
        game.Do("store deliver");
        game.Run(2);
        EXPECT_EQ(Coins() - before, coinsInTheEnd);
        Kill();
        Kill();
        EXPECT_EQ(Coins() - before, coinsInTheEnd);
        EXPECT_TRUE(Store().NonConfirmed().empty());
    }
}

// The game is killed at any step. It is also installed anew now and then, but by nobody who has just bought the same
// thing twice while the cloud was away: only the phone may know of the first.
class ManyPurchasesTest : public PurchaseTest, public testing::WithParamInterface<std::tuple<bool, int>> {};
// In pieces, so that they run side by side.
INSTANTIATE_TEST_SUITE_P(, ManyPurchasesTest, testing::Combine(testing::Bool(), testing::Range(5, 9)),
                         [](const auto& test) {
                             return (std::get<0>(test.param) ? "AndInstallations" : "OfTheSame") +
                                    std::to_string(std::get<1>(test.param));
                         });

TEST_P(ManyPurchasesTest, ArriveOnceEach) {
    const auto [isInstalledAnew, seed] = GetParam();
    Engine::Random random(seed);
    const int before = Coins();
    while (Store().PaidCount() < 250) {
        Store().HaveWhims(random.Next());
        const auto mood = static_cast<StoreMood>(random.Range(0, 9));
        const OfferId offer = std::array{OfferId::qw_coins_gold_1, OfferId::qw_coins_gold_2,
                                         OfferId::qw_coins_gold_3}[random.Range(0, 3)];
        if (!isInstalledAnew || !Store().IsWaiting(Engine::EnumName(offer))) Buy(mood, offer);
        game.Do(fmt::format("frames {}", random.Range(0, 40)));
        if (random.Range(0, 4) == 0) game.Do("store deliver");
        if (random.Range(0, 8) == 0)
            game.Do(std::array{"server delay 3", "server refuse", "server up"}[random.Range(0, 3)]);
        if (random.Range(0, 4) == 0) {
            game.Do("pause");
            game.Do("frames 1 31");  // the longest wait for an answer
            game.Do("resume");
        }
        // Sometimes again while it starts.
        const bool isKilled = random.Range(0, 15) == 0;
        for (bool isAgain = isKilled; isAgain; isAgain = random.Range(0, 3) == 0) {
            if (isInstalledAnew && random.Range(0, 3) == 0) {
                game.Reinstall(true);
            } else {
                game.Restart(true);
            }
            game.Do(fmt::format("frames {}", random.Range(0, 60)));
        }
        if (isKilled) game.UntilScene("2_game");
    }
    for (int i = 0; i < 5; ++i) {
        Kill();
        game.Do("server up");
        game.Run(5);
        game.Do("store deliver");
        game.Run(2);
    }
    EXPECT_TRUE(Store().NonConfirmed().empty());
    EXPECT_EQ(Coins() - before, 10 * Store().PaidCount());
}

// A new installation has what the cloud has. But a store gives the money back for what it hasn't heard of for
// three days.
TEST_F(PurchaseTest, IsConfirmedOnceTheCloudHasItOrADayLater) {
    game.Run(2);
    for (bool isServerBack : {true, false}) {
        SCOPED_TRACE(isServerBack);
        const int before = Coins();
        game.Do("server refuse");
        Buy();
        game.Run(5);
        EXPECT_EQ(Coins(), before + 10);
        EXPECT_TRUE(Store().IsAnythingWaiting());
        if (isServerBack) {
            game.Do("server up");
        } else {
            game.Do("pause");
            game.Do("clock 90000");
            game.Do("resume");
        }
        game.Run(65);
        EXPECT_FALSE(Store().IsAnythingWaiting());
        EXPECT_EQ(Coins(), before + 10);
    }
}

TEST_F(PurchaseTest, CanBeMadeAgainWhileTheServerIsSlowOrAway) {
    game.Run(2);
    auto buy = [this] {
        const int before = Coins();
        Buy();
        game.Run(5);
        return Coins() - before;
    };
    game.Do("server delay 10");
    for (int i = 0; i < 3; ++i) EXPECT_EQ(buy(), 10);
    game.Run(10);
    game.Do("server refuse");
    for (int i = 0; i < 3; ++i) EXPECT_EQ(buy(), 10);
    Kill();
    game.Do("server refuse");
    game.Run(3);
    EXPECT_EQ(buy(), 10);
    // The cloud hears of all of them once it is there, and soon.
    game.Do("server up");
    game.Run(45);
    const int coins = Coins();
    game.Reinstall(true);
    game.UntilScene("2_game");
    game.Run(5);
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Store().PaidCount(), 7);
}

// Phones keep a game open for days, and a store gives unconfirmed money back after three.
TEST_F(PurchaseTest, IsConfirmedInTheSameRunWhateverGetsLost) {
    game.Run(2);
    Buy(StoreMood::unconfirmed);
    game.Run(10);
    EXPECT_FALSE(Store().IsAnythingWaiting()) << "the store had lost the confirmation";

    game.Do("server refuse");
    Buy();
    game.Run(2);
    game.Do("server up");
    Store().Meet(StoreMood::network);
    game.Run(60);
    Store().Meet(StoreMood::success);
    game.Run(60);
    EXPECT_FALSE(Store().IsAnythingWaiting()) << "the cloud was away, and then the store";

    game.FillDisk();
    Buy();
    game.Run(10);
    EXPECT_TRUE(Store().IsAnythingWaiting()) << "the phone was full: only the store knows of it for good";
    game.ClearDisk();
    game.Run(60);
    EXPECT_FALSE(Store().IsAnythingWaiting());
}

TEST_F(PurchaseTest, CanBeMadeAgainThoughAConfirmationGotLost) {
    game.Run(2);
    const int before = Coins();
    Buy(StoreMood::unconfirmed);
    game.Run(3);
    Buy();
    game.Run(3);
    EXPECT_EQ(Coins(), before + 10) << "it is refused";
    Buy();
    game.Run(3);
    EXPECT_EQ(Coins(), before + 20);
    EXPECT_EQ(Store().PaidCount(), 2);
}

// Older games noted in the record of the purchase that they had given it.
TEST_F(PurchaseTest, ThatAnOlderGameHadGivenIsOnlyConfirmed) {
    const int before = Coins();
    Buy(StoreMood::unconfirmed);
    game.Run(3);
    auto& state = Offers().State();
    state.given.clear();
    state.inAppsInProgress = {
        {.inAppOfferId = OfferId::qw_coins_gold_1, .progressState = ProgressState::completed}};
    game.Service<ProgressSaver>().Save();
    Kill();
    EXPECT_EQ(Coins(), before + 10);
    EXPECT_TRUE(Store().NonConfirmed().empty());
}

TEST_F(PurchaseTest, IsNotTakenForOneThatAnOlderGameHadGiven) {
    const int before = Coins();
    Offers().State().inAppsInProgress = {
        {.inAppOfferId = OfferId::qw_coins_gold_1, .progressState = ProgressState::completed}};
    Buy(StoreMood::silent);
    game.Run(45);
    EXPECT_EQ(Coins(), before + 10);
}

TEST_F(PurchaseTest, ArrivesWholeThoughEveryListenerFails) {
    const int before = Coins();
    auto fail = [](const auto&...) { std::vector<int>().at(3); };
    Engine::Subscriptions listeners;
    listeners +=
        game.Service<Features::Economy::RewardApplyController>().OnComplexRewardApply.Subscribe(fail);
    listeners += game.Service<Wallet>().OnChange.Subscribe(fail);
    listeners += Offers().OnPurchaseCompleted.Subscribe(fail);
    Buy();
    game.Run(3);
    listeners.Clear();
    Kill();
    EXPECT_EQ(Coins(), before + 10);
    EXPECT_TRUE(Offers().IsInAppPurchased(OfferId::qw_coins_gold_1));
    EXPECT_TRUE(Store().NonConfirmed().empty());
}

// Paid, killed, and begun again where there is no network, or a very slow one.
TEST_F(PurchaseTest, ArrivesAsSoonAsTheStoreCanBeReached) {
    game.Run(2);
    for (auto [mood, seconds] : {std::pair{StoreMood::network, 10}, {StoreMood::silent, 40}}) {
        SCOPED_TRACE(Engine::EnumName(mood));
        const int before = Coins();
        Buy(StoreMood::silent);
        game.Run(1);
        game.Restart(true);
        Store().Meet(mood);
        game.UntilScene("2_game");
        game.Run(2);
        EXPECT_EQ(Coins(), before);
        Store().Meet(StoreMood::success);
        game.Run(static_cast<float>(seconds));
        EXPECT_EQ(Coins(), before + 10);
    }
}

TEST_F(PurchaseTest, NobodyWaitsForASilentStore) {
    game.Run(2);
    Buy(StoreMood::silent);
    game.Run(10);
    Buy();
    game.Run(1);
    EXPECT_EQ(Store().PaidCount(), 1) << "the first may still be answered";
    game.Run(25);
    Buy();
    game.Run(1);
    EXPECT_EQ(Store().PaidCount(), 2);

    // Nor for its answer to a confirmation, before it sells the same again.
    game.Do("server refuse");
    Buy();
    game.Run(2);
    std::string lastCall;
    auto calls = game.Game().Publisher().OnCall.Subscribe([&](const std::string& call) { lastCall = call; });
    Buy(StoreMood::silent);
    game.Run(1);
    EXPECT_EQ(lastCall, "acceptProduct qw_coins_gold_1");
    game.Run(5);
    EXPECT_EQ(lastCall, "purchaseProduct qw_coins_gold_1");
    game.Do("server up");

    // Nor for its prices.
    auto price = [&] { return Offers().GetOfferUiDatasource(OfferId::qw_coins_gold_1)->priceString; };
    EXPECT_EQ(price(), "$1.00");
    EXPECT_EQ(Offers().GetOfferUiDatasource(OfferId::qw_best_deal_1)->priceString, "None");
    game.Restart();
    Store().Meet(StoreMood::silent);
    game.Do("until scene 2_game 5");
    EXPECT_EQ(price(), "...");
    game.Run(32);
    EXPECT_EQ(price(), "No internet connection");
    Store().Meet(StoreMood::network);
    game.Run(600);
    Store().Meet(StoreMood::success);
    game.Run(61);
    EXPECT_EQ(price(), "$1.00");
}

// Analysts learn where each purchase began, also of one that was approved when the game had been killed.
TEST_F(PurchaseTest, IsReportedWithItsOwnBeginning) {
    auto& manager = game.Service<PurchaseManager>();
    auto report = [&] {
        std::vector<std::string> told;
        Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event.Has("name") && event["name"].AsText().starts_with("iap_"))
                told.push_back(fmt::format("{} {} {} {}", event["name"].AsText(), event["extra1"].AsText(),
                                           event["number1"].AsInt(), event["number2"].AsInt()));
        }
        return told;
    };
    using testing::ElementsAre;
    report();
    Store().Meet(StoreMood::pending);
    manager.InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Forse, "a");
    game.Run(1);
    EXPECT_THAT(report(), ElementsAre("iap_attempt a 2 0"));
    manager.InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself, "b");
    game.Run(1);
    EXPECT_THAT(report(), ElementsAre("iap_attempt b 1 0", "iap_result b 1 1"));
    Store().Meet(StoreMood::cancel);
    manager.InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself, "c");
    game.Run(1);
    EXPECT_THAT(report(), ElementsAre("iap_attempt c 1 0", "iap_result c 1 0"));
    Kill();
    report();
    game.Do("store deliver");
    game.Run(1);
    EXPECT_THAT(report(), ElementsAre("iap_result a 2 1"));
}

TEST_F(PurchaseTest, OfWhatIsOwnedForGoodComesBack) {
    auto isPremium = [&] { return game.Service<Advertisement>().IsPremium(); };
    Buy(StoreMood::success, OfferId::qw_no_ads);
    game.Run(1);
    EXPECT_TRUE(isPremium());
    // The flag was lost, the purchase wasn't.
    SaveStorage& storage = game.Service<SaveStorage>();
    storage.GetProgress().advertisementState.Open<AdvertisementState>().isPremium = false;
    storage.Save();
    Kill();
    EXPECT_TRUE(isPremium());
    // All was lost but the store's memory.
    Offers().State() = {};
    game.Service<SaveStorage>().GetProgress().advertisementState.Open<AdvertisementState>().isPremium = false;
    game.Service<SaveStorage>().Save();
    Kill();
    EXPECT_FALSE(isPremium());
    game.Service<PurchaseManager>().RestorePurchases();
    game.Run(1);
    EXPECT_TRUE(isPremium());
    game.Service<PurchaseManager>().RestorePurchases();
    game.Run(1);
    EXPECT_EQ(Offers().State().purchasedInAppDataList.size(), 1u);
}

// On a new device the cloud answers a moment after the store.
TEST_F(PurchaseTest, ArrivesInTheGameThatComesBackFromTheCloud) {
    game.WinLevel();
    game.UntilScene("2_game");
    Buy(StoreMood::pending);
    game.Run(1);
    const int before = Coins();
    game.Reinstall();
    game.Do("store deliver");
    game.Run(10);
    EXPECT_EQ(game.Service<Features::Level::LevelService>().CurrentLevelNumber(), 2);
    EXPECT_EQ(Coins(), before + 10);
}

TEST_F(PurchaseTest, ComesAlongWhicheverOfTwoGamesIsKept) {
    auto winLevel = [this] {
        game.WinLevel();
        game.Run(3);
    };
    winLevel();
    Buy();
    game.Run(1);
    for (const char* button : {"KeepHere", "KeepCloud"}) {
        SCOPED_TRACE(button);
        const int inTheCloud = Coins();
        game.Reinstall();
        game.Game().Server()->Answer({.path = "/v2/account/authenticate/device", .dropped = true});
        game.UntilScene("2_game");
        Buy(StoreMood::success, OfferId::qw_no_ads);
        game.Run(1);
        Buy();
        game.Run(1);
        winLevel();  // the cloud is there again
        winLevel();  // and asks
        const int here = Coins();
        game.Do("until popup CloudSavePopup");
        game.Run(1);
        game.Do(fmt::format("tap {}", button));
        game.Run(5);
        EXPECT_EQ(Coins(), 10 + (button == std::string_view("KeepHere") ? here : inTheCloud));
        EXPECT_TRUE(game.Service<Advertisement>().IsPremium());
        Kill();
        EXPECT_EQ(Coins(), 10 + (button == std::string_view("KeepHere") ? here : inTheCloud));
    }
}

TEST(Shop, SellsNothingThatGivesNothing) {
    for (const char* reward : {R"({\"boosterRewards\":[{\"boosterType\":\"NoSuchBooster\",\"amount\":1}]})",
                               R"({\"currencyRewards\":[{\"currencyType\":\"Coins\",\"amount\":500}]})",
                               R"({\"currencyOfferRewards\":[{\"currencyType\":\"Coins\"}]})",
                               R"({\"containerId\":\"no-such-box\"})", ""}) {
        SCOPED_TRACE(reward);
        GameFixture game(1, {.tables = {{"InAppConfig", fmt::format(R"({{"datas": [
            {{"id": "qw_coins_gold_1", "rewardJson": "{}"}},
            {{"id": "qw_no_ads", "rewardJson": "{{\"noAdsIncluded\":true}}"}}]}})",
                                                                    reward)}}});
        game.UntilScene("2_game");
        EXPECT_FALSE(game.Service<PurchaseOfferContainer>().FindPurchasable(OfferId::qw_coins_gold_1));
        EXPECT_TRUE(game.Service<PurchaseOfferContainer>().FindPurchasable(OfferId::qw_no_ads));
    }
}

// A table whose offers all bring a coin.
std::string WithRewards(std::string table) {
    const std::string row = R"({"id")";
    for (size_t at = 0; (at = table.find(row, at)) != table.npos; at += row.size())
        table.insert(
            at + 1,
            R"("rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":1}]}", )");
    return table;
}

// From the shop's top, by level, spending and what was bought before.
TEST(Shop, ShowsEachPlayerTheirOwnOffers) {
    using enum OfferId;
    GameFixture game(1, {.tables = {{"InAppConfig", WithRewards(R"({"datas": [
        {"id": "qw_special_offer_header", "isDecorative": true},
        {"id": "qw_best_deal_1", "group": "BestDeal", "price": 5},
        {"id": "qw_best_deal_2", "group": "BestDeal", "price": 9, "unlockLevel": 10},
        {"id": "qw_starter_pack", "group": "BestDeal", "price": 2, "oneTimeOffer": true},
        {"id": "qw_coins_gold_1", "group": "Currency", "price": 1, "unlockOfferId": "qw_best_deal_1"},
        {"id": "qw_coins_gold_2", "group": "Currency", "price": 1, "cumulativeSpentMax": 5},
        {"id": "qw_coins_gold_3", "group": "Currency", "price": 1, "cumulativeSpentMin": 5},
        {"id": "qw_coins_gold_4", "group": "Currency", "price": 1, "isEnabled": false}]})")}}});
    game.UntilScene("2_game");
    struct Case {
        int level;
        std::vector<OfferId> bought, shown;
    };
    for (const Case& player :
         {Case{9, {}, {qw_special_offer_header, qw_best_deal_1, qw_starter_pack, qw_coins_gold_2}},
          Case{10,
               {},
               {qw_special_offer_header, qw_best_deal_1, qw_best_deal_2, qw_starter_pack, qw_coins_gold_2}},
          // Who has bought before sees the starter pack and the largest bundles first.
          Case{10,
               {qw_coins_gold_2},
               {qw_special_offer_header, qw_starter_pack, qw_best_deal_2, qw_best_deal_1, qw_coins_gold_2}},
          Case{10,
               {qw_best_deal_1},
               {qw_special_offer_header, qw_starter_pack, qw_best_deal_2, qw_best_deal_1, qw_coins_gold_1,
                qw_coins_gold_3}},
          // Without a special offer there is no heading for it.
          Case{1, {qw_starter_pack}, {qw_best_deal_1, qw_coins_gold_2}}}) {
        auto& offers = game.Service<PurchaseOfferContainer>();
        offers.State() = {};
        for (OfferId id : player.bought) offers.CompleteOfferPurchase(id);
        std::vector<OfferId> shown;
        for (const auto& offer : offers.GetOfferUiDatasources(player.level)) shown.push_back(offer.id);
        EXPECT_EQ(shown, player.shown);
    }
}

TEST_F(PurchaseTest, BringsABonusTheFirstTime) {
    const int before = Coins();
    Offers().CompleteOfferPurchase(OfferId::qw_best_deal_1);
    EXPECT_EQ(Coins(), before + 15);
    Offers().CompleteOfferPurchase(OfferId::qw_best_deal_1);
    EXPECT_EQ(Coins(), before + 25);
}

TEST_F(PurchaseTest, ForAnAdvertisementIsLimitedToSoManyADay) {
    auto& offers = game.Service<PurchaseOfferContainer>();
    const int before = Coins();
    auto isOffered = [&] {
        return std::ranges::count(offers.GetOfferUiDatasources(1), OfferId::qw_rewarded_coins,
                                  &PurchaseOfferUiDatasource::id) > 0;
    };
    Buy(StoreMood::success, OfferId::qw_rewarded_coins);
    EXPECT_TRUE(isOffered());
    Buy(StoreMood::success, OfferId::qw_rewarded_coins);
    EXPECT_EQ(Coins(), before + 20);
    EXPECT_FALSE(isOffered());
    game.Restart();
    game.UntilScene("2_game");
    EXPECT_TRUE(game.Service<PurchaseOfferContainer>().IsOfferLimitReached(OfferId::qw_rewarded_coins));
    game.Do("pause");
    game.Do("clock 86400");
    game.Do("resume");
    game.Run(1);
    EXPECT_FALSE(game.Service<PurchaseOfferContainer>().IsOfferLimitReached(OfferId::qw_rewarded_coins));
}

class ShopTest : public testing::Test {
protected:
    int Coins() { return game.Service<Wallet>().GetCount(CurrencyType::Coins); }
    void Begin(const char* publisher) {
        game.UpdateRemoteTable("PublisherSdk", publisher);
        game.Restart();
        // The menu opens after the first level.
        game.UntilScene("2_game");
        game.WinLevel();
        game.UntilScene("1_meta");
        game.Run(1);
    }
    bool IsOpen() { return game.Service<PopupService>().IsPopupOpened("ShopPopup"); }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(ShopTest, SellsCoinsThatArrive) {
    Begin(R"({"hasAds": true, "hasStore": true})");
    const int before = Coins();
    game.Do("tap button_shop");
    game.Do("until popup ShopPopup");
    game.Run(1);
    game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../shop.png");
    game.Do("tap Buy qw_best_deal_2");
    game.Do("until popup RewardApplyPopup");
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Coins(), before + 5000);
    game.Run(5);
    game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../shop-reward.png");
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");

    game.Do("tap Coins");
    game.Do("until popup ShopPopup");
    game.Do("tap button_play");
    game.Do("until closed ShopPopup");
    game.Restart(true);
    game.UntilScene("1_meta");
    EXPECT_EQ(Coins(), before + 5000);
}

TEST_F(ShopTest, ThanksForWhatWasBoughtAlsoAfterACrash) {
    Begin(R"({"hasStore": true})");
    for (OfferId offer : {OfferId::qw_coins_gold_1, OfferId::qw_no_ads}) {
        SCOPED_TRACE(Engine::EnumName(offer));
        game.Service<PurchaseManager>().InitiatePurchase(offer, OpeningMethod::Yourself, "test");
        game.Run(0.5f);
        ASSERT_TRUE(game.Service<PurchaseOfferContainer>().IsInAppPurchased(offer));
        game.Restart(true);
        game.UntilScene("1_meta");
        game.Do("until popup RewardApplyPopup");
        game.Run(5);
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../thanks-" +
                Engine::EnumName(offer) + ".png");
        game.Do("tap Collect");
        game.Run(1);
        game.Restart(true);
        game.UntilScene("1_meta");
        game.Run(5);
        EXPECT_FALSE(game.Service<PopupService>().IsPopupOpened("RewardApplyPopup")) << "it was seen";
    }
}

// The store answers while one scene goes and the next one comes.
TEST_F(ShopTest, ThanksInTheNextSceneForWhatArrivesBetweenTwo) {
    Begin(R"({"hasStore": true})");
    auto buy = [this] {
        game.Service<PurchaseManager>().InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself,
                                                         "test");
    };
    for (int lead = -12; lead <= 30; lead += 6) {
        for (const char* scene : {"2_game", "1_meta"}) {
            SCOPED_TRACE(fmt::format("{} frames before {}", lead, scene));
            if (lead >= 0) buy();
            game.Do(fmt::format("frames {}", std::max(lead, 0)));
            auto& scenes = game.Service<SceneLoadController>();
            scene == std::string(SceneNames::Game) ? scenes.LoadGameScene() : scenes.LoadMetaScene();
            game.Do(fmt::format("frames {}", std::max(-lead, 0)));
            if (lead < 0) buy();
            game.Run(0.1f);
            game.UntilScene(scene);
            game.Do("until popup RewardApplyPopup 5");
            game.Run(5);
            game.Do("tap Collect");
            game.Do("until closed RewardApplyPopup");
            game.Run(3);
            EXPECT_FALSE(game.Service<PopupService>().IsAnyOpened()) << "once";
        }
    }
}

TEST_F(ShopTest, OpensWhereCoinsAreShortAndLeadsBack) {
    Begin(R"({"hasStore": true})");
    game.Service<Wallet>().Set(CurrencyType::Coins, 0, "test");
    for (int i = 0; i < 5; ++i) game.Service<Features::Economy::LifeController>().LoseLife();
    game.Run(1.1f);
    game.Do("tap Life");
    game.Do("until popup BuyLifePopup");
    game.Run(1);
    game.Do("tap Refill");
    game.Do("until popup ShopPopup");
    game.Run(1);
    game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../shop-coins.png");
    // From the best deals up to the coins.
    game.Do("drag 200 200 200 900");
    game.Do("drag 200 200 200 500");
    game.Run(1);
    game.Do("tap \"Buy qw_coins_gold_1\"");
    game.Do("until popup RewardApplyPopup");
    game.Run(5);
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");
    game.Do("until popup BuyLifePopup");
    game.Do("tap Refill");
    game.Do("until closed BuyLifePopup");
    EXPECT_EQ(game.Service<Features::Economy::LifeController>().LifeAmount(), 5);
}

// A call comes in, or the system asks something.
TEST_F(ShopTest, SellsNothingToAFingerThatWasCalledAway) {
    Begin(R"({"hasStore": true})");
    game.Do("tap Coins");
    game.Do("until popup ShopPopup");
    game.Run(2);
    const int before = Coins();
    Engine::JsonValue button = game.Do("tree \"Buy qw_coins_gold_2\"");
    auto side = [&](size_t i) {
        return static_cast<float>(Engine::JsonNode(button)["rectangle"][i].AsDouble());
    };
    const Engine::Vec2 middle(side(0) + side(2) / 2, game.Game().GetUi().Screen().y - side(1) - side(3) / 2);
    using enum Engine::InputEvent::Kind;
    for (auto [away, back] : {std::pair{Pause, Resume}, {FocusLost, FocusGained}}) {
        game.Game().Push({.kind = PointerDown, .position = middle});
        game.Run(0.3f);
        for (auto kind : {away, back}) {
            game.Game().Push({.kind = kind});
            game.Run(0.1f);
        }
        game.Game().Push({.kind = PointerUp, .position = middle});
        game.Run(2);
        EXPECT_EQ(Coins(), before);
    }
    game.Do("tap \"Buy qw_coins_gold_2\"");
    game.Do("until popup RewardApplyPopup");
}

TEST_F(ShopTest, SellsNothingToATapForTheRowThatWasThereBefore) {
    Begin(R"({"hasAds": true, "hasStore": true})");
    game.Do("ads none");
    game.Do("tap Coins");
    game.Do("until popup ShopPopup");
    game.Run(2);
    const int coins = Coins();
    auto height = [this] { return game.Do("tree \"Buy qw_coins_gold_1\"")["rectangle"][1].AsDouble(); };
    const double before = height();
    game.Do("ads ready");
    for (int i = 0; i < 100 && height() == before; ++i) game.Run(0.05f);
    EXPECT_GT(height(), before) << "coins for an advertisement come above it";
    game.Do("tap \"Buy qw_coins_gold_1\"");
    game.Run(1);
    EXPECT_EQ(Coins(), coins);
    game.Do("tap \"Buy qw_coins_gold_1\"");
    game.Do("until popup RewardApplyPopup");
}

// An offer that has ended can't be bought, and one that has begun appears in the open shop.
TEST_F(ShopTest, FollowsTheClockWhileItIsOpen) {
    game.UpdateRemoteTable("InAppConfig", WithRewards(R"({"datas": [
        {"id": "qw_super_discount_1", "group": "SuperDiscount", "purchaseOfferUiType": "SuperDiscount"},
        {"id": "qw_rewarded_coins", "type": "RewardedAd", "group": "Currency",
         "purchaseOfferUiType": "RewardedCurrency", "limitedPurchasePerCycle": true,
         "purchasePerCycleLimit": 1}]})"));
    Begin(R"({"hasAds": true, "hasStore": true})");
    // The clock begins on a Monday, and the discounts on a Friday.
    game.Do("tap button_shop");
    game.Do("until popup ShopPopup");
    EXPECT_THROW(game.Do("tap \"Buy qw_super_discount_1\""), CommandFailed);
    auto spendAway = [this](double days) {
        game.Do("pause");
        game.Do(fmt::format("clock {}", days * 86400));
        game.Do("resume");
        game.Run(2);
    };
    spendAway(4);
    EXPECT_NO_THROW(game.Do("tree \"Buy qw_super_discount_1\""));
    spendAway(2);
    EXPECT_THROW(game.Do("tap \"Buy qw_super_discount_1\""), CommandFailed);

    auto isFree = [this] { return game.Do("tree \"Buy qw_rewarded_coins\"")["interactable"].AsBool(); };
    game.Do("ads none");
    game.Run(1.1f);
    EXPECT_TRUE(isFree()) << "no paid row takes its place";
    game.Do("ads ready");
    game.Service<PurchaseOfferContainer>().State().limitedOffers.push_back({OfferId::qw_rewarded_coins, 1});
    game.Run(1.1f);
    EXPECT_FALSE(isFree());
    game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../shop-used-up.png");
    spendAway(1);
    EXPECT_TRUE(isFree());
}

TEST_F(ShopTest, IsNotThereWhereNothingIsForSale) {
    Begin("{}");
    EXPECT_THROW(game.Do("tap button_shop"), CommandFailed);
}

}  // namespace
