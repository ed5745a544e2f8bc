// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace PreBoosterPopup {
constexpr std::string_view PlayButton = "pre_booster_popup_play";
constexpr std::string_view RetryButton = "pre_booster_popup_retry";
constexpr std::string_view LevelFailed = "pre_booster_popup_level_failed";
constexpr std::string_view SuperSpeedWidgetTooltip = "pre_booster_popup_ss_widget_tooltip";
}  // namespace PreBoosterPopup

namespace SuperSpeedInfoPopup {
constexpr std::string_view Header = "ss_info_popup_header";
constexpr std::string_view Levels = "ss_info_popup_levels";
constexpr std::string_view Activation = "ss_info_popup_activation";
constexpr std::string_view Boost = "ss_info_popup_boost";
}  // namespace SuperSpeedInfoPopup

}  // namespace Infrastructure::LocKeys
