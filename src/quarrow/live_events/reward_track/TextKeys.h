// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace RewardTrackTutorial {
constexpr std::string_view UnlockTooltip = "reward_track_tutorial_unlock_tooltip";
}  // namespace RewardTrackTutorial

namespace RewardTrack {
constexpr std::string_view Lock = "reward_track_lock";
constexpr std::string_view StateHeader = "reward_track_state_header";
constexpr std::string_view Tooltip = "reward_track_popup_tooltip";
constexpr std::string_view LastReward = "reward_track_last_reward";
constexpr std::string_view InfoEat = "reward_track_info_eat";
constexpr std::string_view InfoWin = "reward_track_info_win";
constexpr std::string_view InfoChange = "reward_track_info_change";
}  // namespace RewardTrack

}  // namespace Infrastructure::LocKeys
