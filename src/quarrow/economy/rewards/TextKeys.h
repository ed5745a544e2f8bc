// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Purchase {
constexpr std::string_view NoInternet = "floating_text_no_internet";
constexpr std::string_view LoadingPopupConnecting = "loading_popup_connecting";
constexpr std::string_view LoadingPopupPurchasing = "loading_popup_purchasing";
constexpr std::string_view SuccessPurchase = "shop_reward_popup_success_purchase";
constexpr std::string_view TapToCollect = "tap_to_collect";
constexpr std::string_view BestPrice = "best_price_offer";
constexpr std::string_view PopularOffer = "popular_offer";
}  // namespace Purchase

}  // namespace Infrastructure::LocKeys
