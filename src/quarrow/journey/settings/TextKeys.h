// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Settings {
constexpr std::string_view Title = "setting_title";
constexpr std::string_view Music = "setting_music";
constexpr std::string_view Sound = "setting_sound";
constexpr std::string_view Haptic = "setting_haptic";
constexpr std::string_view Quality = "settings_quality";
constexpr std::string_view Fps = "settings_fps";
constexpr std::string_view LeaveLevel = "settings_leave_level";
constexpr std::string_view WithdrawConsent = "settings_withdraw_consent";
constexpr std::string_view RestorePurchases = "settings_restore_purchases";
}  // namespace Settings

}  // namespace Infrastructure::LocKeys
