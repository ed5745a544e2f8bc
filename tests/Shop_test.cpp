// The shop as players go through it, and the way of a purchase through everything that can go wrong. A
// picture of the shop stands beside the test program.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/SystemsRegistry.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "stand_ins/publisher_sdk/StandInSdk.h"

namespace {

using namespace Infrastructure;
using namespace Infrastructure::PurchaseSystem;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;

constexpr const char* Table = R"({"datas": [
    {"id": "qw_coins_header", "isDecorative": true},
    {"id": "qw_coins_gold_1", "group": "Currency", "price": 1,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":1000}]}"},
    {"id": "qw_no_ads", "group": "NoAds", "productType": "NonConsumable", "price": 5, "oneTimeOffer": true,
     "rewardJson": "{\"noAdsIncluded\":true}"},
    {"id": "qw_rewarded_coins", "type": "RewardedAd", "group": "Currency", "limitedPurchasePerCycle": true,
     "purchasePerCycleLimit": 2, "hideOnPurchaseLimitReached": true,
     "rewardJson": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}"}]})";

struct Behind {
    StandIns::Publisher publisher;
};

// Keeps what was paid for while the game comes and goes.
class Store final : Behind, public StandIns::StandInSdk {
public:
    using Products = std::vector<TNProduct>;
    using Purchases = std::vector<TNPurchasedProduct>;
    Store() : StandInSdk(publisher) {}

    std::optional<TNBillingErrorType> error;  // of whatever is asked next
    bool confirms = true;
    Purchases unconfirmed;
    int paid = 0;

    void Pay(const std::string& product) { unconfirmed.push_back({product, "", std::to_string(++paid)}); }

    EInitState InitState() const override { return EInitState::Done; }
    Engine::Task<Products> GetAvailableProducts(std::vector<TNProductInfo>) override { co_return Products(); }
    Engine::Task<TNPurchasedProduct> PurchaseProduct(TNProductInfo product, std::string, std::string,
                                                     std::string) override {
        if (error) throw TNBillingError(*std::exchange(error, {}), "no");
        Pay(product.id);
        co_return unconfirmed.back();
    }
    Engine::Task<> ConfirmPurchase(TNPurchasedProduct purchase) override {
        if (!confirms) throw TNBillingError(TNBillingErrorType::NoInternet, "later");
        std::erase_if(unconfirmed,
                      [&](auto& known) { return known.purchaseToken == purchase.purchaseToken; });
        co_return;
    }
    Engine::Task<Purchases> GetNonConfirmedProducts() override { co_return unconfirmed; }
};

class PurchaseTest : public testing::Test {
protected:
    PurchaseTest() { Begin(); }
    void Begin() {
        game.UntilScene("2_game");
        manager = std::make_unique<PurchaseManager>(
            store, game.Service<PurchaseOfferContainer>(), game.Service<SaveStorage>(),
            game.Service<SystemsRegistryGlobal>(), game.Service<AnalyticSender>(),
            game.Service<Features::Social::AnalyticsContextCreator>());
        manager->InitializeAsync({}).Result();
        manager->ExecutePostInitialize();
    }
    void Kill() {
        manager.reset();
        game.Restart(true);
        Begin();
    }
    void Buy(OfferId id = OfferId::qw_coins_gold_1) {
        manager->InitiatePurchase(id, OpeningMethod::Yourself, "test");
    }
    int Coins() { return game.Service<Wallet>().GetCount(CurrencyType::Coins); }
    auto& InProgress() { return game.Service<PurchaseOfferContainer>().State().inAppsInProgress; }

    GameFixture game{1, {.tables = {{"InAppConfig", Table}}}};
    Store store;
    std::unique_ptr<PurchaseManager> manager;
};

TEST_F(PurchaseTest, ThatFailsGivesNothingAndCanBeTriedAgain) {
    const int before = Coins();
    for (auto error :
         {TNBillingErrorType::UserCancelled, TNBillingErrorType::NoInternet, TNBillingErrorType::Unknown}) {
        store.error = error;
        Buy();
        EXPECT_EQ(Coins(), before);
        EXPECT_TRUE(InProgress().empty());
    }
    Buy();
    EXPECT_EQ(Coins(), before + 1000);
    EXPECT_TRUE(InProgress().empty());
    EXPECT_TRUE(store.unconfirmed.empty());
}

TEST_F(PurchaseTest, ThatIsApprovedLaterArrivesOnce) {
    const int before = Coins();
    store.error = TNBillingErrorType::PurchaseIsPending;
    Buy();
    EXPECT_EQ(Coins(), before);
    store.Pay("QW_COINS_GOLD_1");
    store.OnNonConfirmedPurchaseReceived.Raise();
    store.OnNonConfirmedPurchaseReceived.Raise();
    EXPECT_EQ(Coins(), before + 1000);
    EXPECT_TRUE(InProgress().empty());
}

TEST_F(PurchaseTest, SurvivesAGameThatIsKilledAtAnyMoment) {
    const int before = Coins();
    // Paid, but the answer never came.
    store.Pay("qw_coins_gold_1");
    Kill();
    EXPECT_EQ(Coins(), before + 1000);
    // Received, but the store doesn't know.
    store.confirms = false;
    Buy();
    EXPECT_EQ(Coins(), before + 2000);
    Kill();
    EXPECT_EQ(Coins(), before + 2000);
    EXPECT_EQ(store.unconfirmed.size(), 1u);
    store.confirms = true;
    Kill();
    EXPECT_EQ(Coins(), before + 2000);
    EXPECT_TRUE(store.unconfirmed.empty());
    // A new purchase of the same offer is none of the old ones.
    Buy();
    Kill();
    EXPECT_EQ(Coins(), before + 3000);
}

TEST_F(PurchaseTest, OfWhatIsOwnedForGoodIsConfirmedAndGivesNothingAgain) {
    Buy(OfferId::qw_no_ads);
    auto& offers = game.Service<PurchaseOfferContainer>();
    EXPECT_EQ(offers.State().purchasedInAppDataList.size(), 1u);
    store.Pay("qw_no_ads");
    store.Pay("another_games_product");
    store.OnNonConfirmedPurchaseReceived.Raise();
    EXPECT_EQ(offers.State().purchasedInAppDataList.size(), 1u);
    EXPECT_EQ(store.unconfirmed.size(), 1u) << "only what was delivered";
}

TEST_F(PurchaseTest, ForAnAdvertisementIsLimitedToSoManyADay) {
    auto& offers = game.Service<PurchaseOfferContainer>();
    const int before = Coins();
    auto isOffered = [&] {
        return std::ranges::count(offers.GetOfferUiDatasources(1), OfferId::qw_rewarded_coins,
                                  &PurchaseOfferUiDatasource::id) > 0;
    };
    Buy(OfferId::qw_rewarded_coins);
    EXPECT_TRUE(isOffered());
    Buy(OfferId::qw_rewarded_coins);
    EXPECT_EQ(Coins(), before + 20);
    EXPECT_FALSE(isOffered());
    manager.reset();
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
    game.Do("tap \"Buy qw_coins_gold_1\"");
    game.Do("until popup RewardApplyPopup");
    game.Run(5);
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");
    game.Do("tap Refill");
    game.Do("until closed BuyLifePopup");
    EXPECT_EQ(game.Service<Features::Economy::LifeController>().LifeAmount(), 5);
}

TEST_F(ShopTest, IsNotThereWhereNothingIsForSale) {
    Begin("{}");
    EXPECT_THROW(game.Do("tap button_shop"), CommandFailed);
}

}  // namespace
