// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace NoAdsRecommendation {
constexpr std::string_view Header = "no_ads_rec_header";
constexpr std::string_view Description = "no_ads_rec_description";
constexpr std::string_view WithAdsDescription = "no_ads_rec_with_ads_description";
constexpr std::string_view NoAdsDescription = "no_ads_rec_no_ads_description";
constexpr std::string_view WithAdsButton = "no_ads_rec_with_ads_button";
constexpr std::string_view NoAdsButton = "no_ads_rec_no_ads_button";
}  // namespace NoAdsRecommendation

namespace Shop {
constexpr std::string_view ShopText = "shop";
}  // namespace Shop

namespace NoAds {
constexpr std::string_view NoAdsText = "no_ads";
constexpr std::string_view NoAdsPlusText = "no_ads_plus";
}  // namespace NoAds

}  // namespace Infrastructure::LocKeys
