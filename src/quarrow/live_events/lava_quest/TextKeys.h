// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace LavaQuest {
constexpr std::string_view Name = "lava_quest_name";
constexpr std::string_view Start = "lava_quest_start";
constexpr std::string_view Finish = "lava_quest_finish";
constexpr std::string_view StartPopupDescr = "lava_quest_start_popup_descr";
constexpr std::string_view StartPopupFail = "lava_quest_start_popup_fail";
constexpr std::string_view EventComplete = "lava_quest_event_popup_win";
constexpr std::string_view EventLost = "lava_quest_event_popup_loose";
constexpr std::string_view EventFinished = "lava_quest_event_popup_expire";
constexpr std::string_view EventPopupDescr = "lava_quest_event_popup_descr";
constexpr std::string_view InfoPopupPlayers = "lava_quest_info_popup_players";
constexpr std::string_view InfoPopupLevels = "lava_quest_info_popup_levels";
constexpr std::string_view InfoPopupShare = "lava_quest_info_popup_winshare";
constexpr std::string_view CongratPopupSharing = "lava_quest_congrat_popup_sharing";
constexpr std::string_view WidgetLevel = "lava_quest_widget_level";
constexpr std::string_view WidgetTooltip = "lava_quest_widget_tooltip";
constexpr std::string_view Tutorial_1 = "lava_quest_tutor_1";
constexpr std::string_view Tutorial_2 = "lava_quest_tutor_2";
constexpr std::string_view Tutorial_3 = "lava_quest_tutor_3";
}  // namespace LavaQuest

}  // namespace Infrastructure::LocKeys
