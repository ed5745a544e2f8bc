// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace NoAds {
constexpr std::string_view NoAdsText = "no_ads";
constexpr std::string_view NoAdsPlusText = "no_ads_plus";
}  // namespace NoAds

}  // namespace Infrastructure::LocKeys
