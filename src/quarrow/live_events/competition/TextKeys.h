// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Competition {
constexpr std::string_view Lock = "competition_lock";
constexpr std::string_view Complete = "competition_complete_key";
constexpr std::string_view WidgetTooltip = "competition_widget_tooltip";
constexpr std::string_view WidgetLevel = "competition_widget_level";
constexpr std::string_view WidgetOpen = "competition_widget_open";
constexpr std::string_view WidgetStart = "competition_widget_start";
constexpr std::string_view WidgetFinished = "competition_widget_finished";
constexpr std::string_view StatePopupHeader = "competition_state_popup_header";
constexpr std::string_view BeginPopupHeader = "competition_begin_popup_header";
constexpr std::string_view BeginPopupDescr = "competition_begin_popup_descr";
constexpr std::string_view BeginPopupButton = "competition_begin_popup_button";
constexpr std::string_view MultiTooltip1 = "competition_m_tooltip_1";
constexpr std::string_view MultiTooltip2 = "competition_m_tooltip_2";
constexpr std::string_view RewardTrackTooltip = "competition_reward_track_tooltip";
constexpr std::string_view InfoRewardTrack = "competition_info_reward_track";
constexpr std::string_view AlertNoConnectionStart = "competition_alert_no_connect_start";
constexpr std::string_view AlertNoConnection = "competition_alert_no_connect";
constexpr std::string_view AlertWait = "competition_alert_wait";
constexpr std::string_view RankHeader = "competition_rank_header";
constexpr std::string_view RewardHeader = "competition_reward_header";
constexpr std::string_view StageRewardPopupHeader = "competition_reward_track_header";
constexpr std::string_view Continue = "competition_continue";
constexpr std::string_view ServerRewardPopupHeader = "competition_reward_server_header";
}  // namespace Competition

}  // namespace Infrastructure::LocKeys
