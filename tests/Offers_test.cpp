// What the game offers by itself: the game without advertisements, and its sale. Pictures of the popups stand
// beside the test program.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/shop/SuperDiscountState.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"

namespace {

using namespace Infrastructure;
using namespace PurchaseSystem;
using namespace Features::SuperDiscountUi;

// After 3 advertisements it costs less, after 6 still less.
constexpr const char* Sale = R"({"cm": [{"e": true, "d": 3600}], "tr": [
    {"id": "qw_no_ads", "nid": "qw_no_ads_discount_15", "tr": 1, "v": 3, "d": 15},
    {"id": "qw_no_ads", "nid": "qw_no_ads_discount_30", "tr": 1, "v": 6, "d": 30},
    {"id": "qw_no_ads_plus_v2", "nid": "qw_no_ads_plus_discount_15", "tr": 1, "v": 3, "d": 15},
    {"id": "qw_no_ads_plus_v2", "nid": "qw_no_ads_plus_discount_30", "tr": 1, "v": 6, "d": 30}]})";

std::string Offers() {
    std::string rows =
        R"({"id": "qw_no_ads_header", "purchaseOfferUiType": "NoAdsHeader", "isDecorative": true})";
    for (auto [id, price] : {std::pair{"qw_no_ads", 4.99},
                             {"qw_no_ads_discount_15", 4.24},
                             {"qw_no_ads_discount_30", 3.49},
                             {"qw_no_ads_plus_v2", 9.99},
                             {"qw_no_ads_plus_discount_15", 8.49},
                             {"qw_no_ads_plus_discount_30", 6.99}}) {
        rows += fmt::format(
            R"(,{{"id": "{}", "group": "NoAds", "purchaseOfferUiType": "{}", "productType": "NonConsumable", "oneTimeOffer": true,
                "price": {},
                "rewardJson": "{{\"noAdsIncluded\":true,\"currencyOfferRewards\":[{}]}}"}})",
            id, std::string_view(id).find("plus") != std::string_view::npos ? "Complex" : "NoAds", price,
            R"({\"currencyType\":\"Coins\",\"amount\":3000})");
    }
    // For players who have spent nothing yet, and for all others.
    for (const char* who : {R"("id": "qw_super_discount_1", "price": 2, "cumulativeSpentMax": 1)",
                            R"("id": "qw_super_discount_2", "price": 5, "cumulativeSpentMin": 1)"}) {
        rows += fmt::format(
            R"(,{{{}, "group": "SuperDiscount", "limitedPurchasePerCycle": true, "purchasePerCycleLimit": 1,
                "hideOnPurchaseLimitReached": true, "rewardJson": "{{\"currencyOfferRewards\":[{}]}}"}})",
            who, R"({\"currencyType\":\"Coins\",\"amount\":5000})");
    }
    return R"({"datas": [)" + rows + "]}";
}

class OffersTest : public testing::Test {
protected:
    void Begin(const char* publisher = R"({"hasStore": true})") {
        game.UpdateRemoteTable("PublisherSdk", publisher);
        game.Restart();
        // The menu opens after the first level.
        game.UntilScene("2_game");
        game.WinLevel();
        game.UntilScene("1_meta");
        game.Run(1);
    }
    void SeeAdvertisements(int count) {
        game.Service<SaveStorage>()
            .GetProgress()
            .advertisementState.Open<AdvertisementState>()
            .interstitialsCount = count;
        game.Service<Advertisement>().OnInterstitialShown.Raise();
    }
    void SpendAway(int seconds) {
        game.Do("pause");
        game.Do("clock " + std::to_string(seconds));
        game.Do("resume");
        game.Run(2);  // the menu may start anew
    }
    void Open(const std::string& widget, const std::string& popup) {
        game.Do("tap " + widget);
        Expect(popup);
    }
    void Expect(const std::string& popup) {
        game.Do("until popup " + popup);
        game.Run(1);
    }
    void Close(const std::string& popup) {
        game.Do("tap Close");
        game.Do("until closed " + popup);
    }
    void Shoot(const std::string& name) {
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../offer-" + name + ".png");
    }
    // Those without advertisements that the shop shows.
    std::vector<OfferId> NoAdsOffers() {
        std::vector<OfferId> ids;
        for (const auto& offer : game.Service<PurchaseOfferContainer>().GetOfferUiDatasources(100)) {
            if (offer.offerGroup == OfferGroup::NoAds) ids.push_back(offer.id);
        }
        return ids;
    }

    GameFixture game{1,
                     {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"},
                                 {"InAppConfig", Offers()},
                                 {"NoAdsConfig", Sale}}}};
    const std::vector<OfferId> Usual{OfferId::qw_no_ads, OfferId::qw_no_ads_plus_v2};
};

TEST_F(OffersTest, ASaleRunsFromWhenItIsSeenAndComesBackOnAnotherDay) {
    Begin();
    Expect("NoAdsRecommendationPopup");
    Shoot("no-ads-recommendation");
    game.Do("tap \"No more ads\"");
    Expect("NoAdsPurchasePopup");
    Shoot("no-ads");
    Close("NoAdsPurchasePopup");
    SeeAdvertisements(7);
    EXPECT_EQ(NoAdsOffers(), Usual) << "the player has not seen the sale yet";

    Open("NoAdsWidget", "NoAdsPurchasePopup");
    Shoot("no-ads-sale");
    Close("NoAdsPurchasePopup");
    const std::vector<OfferId> cheaper{OfferId::qw_no_ads_discount_30, OfferId::qw_no_ads_plus_discount_30};
    EXPECT_EQ(NoAdsOffers(), cheaper);
    game.Do("tap button_shop");
    Expect("ShopPopup");
    Shoot("shop-sale");
    game.Do("tap button_play");
    game.Run(1);
    game.Restart();
    Expect("NoAdsPurchasePopup");
    Close("NoAdsPurchasePopup");
    EXPECT_EQ(NoAdsOffers(), cheaper);

    SpendAway(3700);
    EXPECT_EQ(NoAdsOffers(), Usual);
    Open("NoAdsWidget", "NoAdsPurchasePopup");
    Close("NoAdsPurchasePopup");
    EXPECT_EQ(NoAdsOffers(), Usual) << "once a day";
    SpendAway(86400);
    Open("NoAdsWidget", "NoAdsPurchasePopup");
    EXPECT_EQ(NoAdsOffers(), cheaper);

    game.Do("tap Buy");
    game.Do("until popup RewardApplyPopup");
    EXPECT_TRUE(game.Service<Advertisement>().IsPremium());
    EXPECT_EQ(game.Service<PurchaseOfferContainer>().State().purchasedInAppDataList.at(0).inAppOfferId,
              OfferId::qw_no_ads_plus_discount_30);
    EXPECT_TRUE(NoAdsOffers().empty());
    game.Run(5);
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");
    EXPECT_THROW(game.Do("tap NoAdsWidget"), CommandFailed);
}

// The player goes on before its turn has come: it keeps it for the next menu.
TEST_F(OffersTest, NoneIsSpentBeneathTheLoadScreen) {
    Begin();
    Open("StartLevel/Play/Button", "PreBoostersPopup");
    game.Run(3);
    game.Do("tap PreBoostersPopup/Content/Tray/Start");
    game.UntilScene("2_game");
    game.WinLevel();
    game.UntilScene("1_meta");
    Expect("NoAdsRecommendationPopup");
}

// From Friday on, for two days; the fixture's day is a Monday.
TEST_F(OffersTest, ASuperDiscountComesForTwoDaysOfEachWeekAndIsTakenOnce) {
    auto& discount = [this]() -> auto& {
        Begin();
        return game.Service<SuperDiscountUiController>();
    }();
    auto skin = [this] {
        return game.Service<SaveStorage>()
            .GetProgress()
            .superDiscountState.Open<SuperDiscountState>()
            .superDiscountSkinType;
    };
    Expect("NoAdsRecommendationPopup");
    game.Do("tap \"Keep ads\"");
    game.Do("until closed NoAdsRecommendationPopup");
    EXPECT_EQ(discount.CurrentInAppOfferId(), OfferId::none);
    EXPECT_THROW(game.Do("tap SuperDiscountWidget"), CommandFailed);

    SpendAway(4 * 86400);
    EXPECT_EQ(skin(), SuperDiscountSkinType::SkinType_2);
    Expect("NoAdsPurchasePopup");
    Close("NoAdsPurchasePopup");
    Expect("SuperDiscountPopup");
    Shoot("super-discount");
    SpendAway(86400 + 43200);
    game.Do("until closed SuperDiscountPopup");
    EXPECT_THROW(game.Do("tap SuperDiscountWidget"), CommandFailed);

    SpendAway(5 * 86400);
    EXPECT_EQ(skin(), SuperDiscountSkinType::SkinType_1);
    Open("SuperDiscountWidget", "SuperDiscountPopup");
    game.Do("tap Buy");
    game.Do("until popup RewardApplyPopup");
    EXPECT_EQ(discount.CurrentInAppOfferId(), OfferId::none) << "neither the same nor the next";
    game.Run(5);
    game.Do("tap Collect");
    game.Do("until closed RewardApplyPopup");
    EXPECT_THROW(game.Do("tap SuperDiscountWidget"), CommandFailed);
    SpendAway(7 * 86400);
    EXPECT_EQ(discount.CurrentInAppOfferId(), OfferId::qw_super_discount_2);

    game.Restart();
    Expect("NoAdsPurchasePopup");
    Close("NoAdsPurchasePopup");
    Expect("SuperDiscountPopup");
}

TEST_F(OffersTest, GetTheirPriceWhenTheStoreTellsItLate) {
    Begin();
    Expect("NoAdsRecommendationPopup");
    game.Restart();
    game.Do("store late");
    Expect("NoAdsPurchasePopup");
    game.Do("until text ... 1");
    game.Do("until text \"$9.99\" 30");
}

// Tables that are sent in a hurry: what would stand in the place of a usual offer doesn't come to stay.
TEST_F(OffersTest, AStoppedSaleLeavesNoDiscounts) {
    Begin();
    EXPECT_EQ(NoAdsOffers(), Usual);
    game.UpdateRemoteTable("NoAdsConfig", R"({"cm": [{"e": false}]})");
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(NoAdsOffers(), Usual);

    std::string onlyTheLarger = Offers();
    const std::string_view row = R"({"id": "qw_no_ads",)";
    onlyTheLarger.insert(onlyTheLarger.find(row) + row.size(), R"("isEnabled": false,)");
    game.UpdateRemoteTable("InAppConfig", onlyTheLarger);
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(NoAdsOffers(), std::vector{OfferId::qw_no_ads_plus_v2});
}

TEST_F(OffersTest, AreNotThereWithoutAStore) {
    Begin("{}");
    EXPECT_THROW(game.Do("tap NoAdsWidget"), CommandFailed);
}

}  // namespace
