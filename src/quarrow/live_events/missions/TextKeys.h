// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Missions {
constexpr std::string_view WidgetLevel = "mi_widget_level";
constexpr std::string_view WidgetTooltip = "mi_widget_tooltip";
constexpr std::string_view MissionStatePopupClaim = "mi_popup_claim";
constexpr std::string_view MissionStatePopupTabButtonTitle = "mi_popup_stage_tab";
constexpr std::string_view MissionStatePopupLockedTooltip = "mi_popup_locked";
constexpr std::string_view MissionStatePopupOpenRewardText = "mi_popup_reward_open";
constexpr std::string_view MissionStatePopupMissionCollectedText = "mi_popup_mission_collected";
constexpr std::string_view RewardPopupHeader = "mi_reward_popup_header";
constexpr std::string_view RewardPopupBody = "mi_reward_popup_body";
constexpr std::string_view TutorialText1 = "mi_tutorial_1";
constexpr std::string_view TutorialText2 = "mi_tutorial_2";
}  // namespace Missions

}  // namespace Infrastructure::LocKeys
