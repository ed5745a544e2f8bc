// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Ads {
constexpr std::string_view Loading = "notify_ads_load";
constexpr std::string_view NotFinish = "notify_ads_not_finish";
constexpr std::string_view FakeRewardedShow = "Fake rewarded ad show";
}  // namespace Ads

}  // namespace Infrastructure::LocKeys
