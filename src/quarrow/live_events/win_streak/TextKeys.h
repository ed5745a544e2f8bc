// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace WinStreak {
constexpr std::string_view PanelHeader = "win_streak_pnl_hdr";
constexpr std::string_view PanelTooltip = "win_streak_pnl_tooltip";
constexpr std::string_view BannerHeader = "win_streak_ban_hdr";
constexpr std::string_view Unlock = "win_streak_ban_unlock";
}  // namespace WinStreak

}  // namespace Infrastructure::LocKeys
