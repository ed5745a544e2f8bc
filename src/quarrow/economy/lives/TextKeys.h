// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace BuyLifePopup {
constexpr std::string_view Header = "buy_life_popup_header";
constexpr std::string_view Refill = "buy_life_popup_refill";
constexpr std::string_view TimeToNext = "buy_life_popup_time_to_next";
constexpr std::string_view Rewarded = "buy_life_popup_rewarded";
}  // namespace BuyLifePopup

namespace Life {
constexpr std::string_view FullLife = "full_life";
}  // namespace Life

}  // namespace Infrastructure::LocKeys
