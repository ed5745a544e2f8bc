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
}  // namespace RewardTrack

}  // namespace Infrastructure::LocKeys
