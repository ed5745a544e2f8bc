// The words of everything that is for sale. An offer's name is also the store's product, the key of its title
// and its tag in analytics; saved progress and tables hold the numbers.
#pragma once

#include "engine/base/Enum.h"

namespace Infrastructure::PurchaseSystem {

ENGINE_ENUM(OfferId, int32_t, none = 0, qw_no_ads_header = 1, qw_coins_header = 2, qw_best_deal_header_1 = 3,
            qw_no_ads = 100, qw_coins_gold_1 = 101, qw_coins_gold_2 = 102, qw_coins_gold_3 = 103,
            qw_coins_gold_4 = 104, qw_coins_gold_5 = 105, qw_coins_gold_6 = 106, qw_no_ads_plus = 107,
            qw_no_ads_v2 = 108, qw_no_ads_plus_v2 = 109, qw_no_ads_discount_15 = 110,
            qw_no_ads_discount_30 = 111, qw_no_ads_plus_discount_15 = 112, qw_no_ads_plus_discount_30 = 113,
            qw_season_pass_offer = 148, qw_starter_pack = 149, qw_best_deal_1 = 150, qw_best_deal_2 = 151,
            qw_best_deal_3 = 152, qw_best_deal_4 = 153, qw_best_deal_5 = 154, qw_best_deal_6 = 155,
            qw_super_discount_1 = 200, qw_super_discount_2 = 201, qw_super_discount_3 = 202,
            qw_super_discount_4 = 203, qw_super_discount_5 = 204, qw_super_discount_6 = 205,
            qw_super_discount_7 = 206, qw_special_offer_header = 300, qw_free_paid_1 = 301,
            qw_free_paid_2 = 302, qw_free_paid_3 = 303, qw_free_paid_4 = 304, qw_free_paid_5 = 305,
            qw_free_paid_6 = 306, qw_free_paid_7 = 307, qw_free_paid_8 = 308, qw_rewarded_coins = 401);

ENGINE_ENUM(OfferType, int32_t, InApp = 0,  // bought in the store
            RewardedAd = 1,                 // given for an advertisement that was watched
            Undefined = 9999);

ENGINE_ENUM(OfferGroup, int32_t, None = 0, NoAds = 1, Currency = 2, BestDeal = 3, SuperDiscount = 4,
            FreePaid = 5);

// What an offer looks like in the shop.
ENGINE_ENUM(PurchaseOfferUiType, int32_t, Empty = 0, Currency = 1, NoAds = 2, Complex = 3, BestDeal_1 = 5,
            BestDeal_2 = 6, BestDeal_3 = 7, NoAdsHeader = 8, CurrencyHeader = 9, BestDealHeader = 10,
            BestDiscountHeader = 11, SuperDiscount = 12, StarterPack = 13, SpecialOfferHeader = 14,
            RewardedCurrency = 15, SeasonPassOffer = 16);

// Who opened a screen: the player, or the game in the player's place.
ENGINE_ENUM(OpeningMethod, int32_t, Yourself = 1, Forse = 2, Init = 3);

ENGINE_ENUM(PurchaseResult, int32_t, UserCancelled = 0, Success = 1, NoInternetConnection = 2, Unknown = 3,
            Restore = 4);

// Where the player came from, for analytics.
namespace ShopOpenSource {
constexpr const char* ResurrectAttempt = "resurrect_attempt";
constexpr const char* ResurrectPopup = "resurrect_popup";
constexpr const char* CurrencyHud = "currency_hud";
constexpr const char* BoosterBuyPopup = "booster_buy_popup";
constexpr const char* BuyLifePopup = "buy_life_popup";
constexpr const char* BottomPanel = "bottom_panel";
constexpr const char* ShopWidget = "shop_widget";
}  // namespace ShopOpenSource

}  // namespace Infrastructure::PurchaseSystem
