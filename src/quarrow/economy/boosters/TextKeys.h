// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Boosters {
constexpr std::string_view Lock = "boosters_lock";
constexpr std::string_view Free = "boosters_free";
constexpr std::string_view PopupReward = "preboost_popup_reward";
constexpr std::string_view SelectBoosters = "preboost_popup_select_booster";
constexpr std::string_view Level = "preboost_popup_level";
constexpr std::string_view BoosterBuy = "boost_buy_popup_btn";
constexpr std::string_view FloatingTextInfiniteBooster = "floating_text_infinite_booster";
constexpr std::string_view BoosterName = "_name";  // follows the name of the booster's type
constexpr std::string_view PopupRibbonReward = "preboost_ribbon_reward";
constexpr std::string_view TooltipRewardTitle = "preboost_tooltip_reward_title";
}  // namespace Boosters

}  // namespace Infrastructure::LocKeys
