// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace PlayerProfilePopup {
constexpr std::string_view NoConnectionTooltip = "profile_popup_no_connection";
constexpr std::string_view StatHeader = "profile_popup_stat_header";
constexpr std::string_view StatSlotFirstWin = "profile_popup_first_win";
constexpr std::string_view StatSlotTotalWin = "profile_popup_total_win";
constexpr std::string_view StatSlotWinStreak = "profile_popup_win_streak";
}  // namespace PlayerProfilePopup

namespace PlayerProfileEditPopup {
constexpr std::string_view Header = "profile_edit_popup_header";
constexpr std::string_view SaveButton = "profile_edit_popup_save";
constexpr std::string_view Saving = "profile_edit_popup_saving";
constexpr std::string_view TabAvatar = "profile_edit_popup_tab_avatar";
constexpr std::string_view TabFrame = "profile_edit_popup_tab_frame";
constexpr std::string_view TabName = "profile_edit_popup_tab_name";
constexpr std::string_view TabToken = "profile_edit_popup_tab_token";
constexpr std::string_view InvalidSymbolAlert = "profile_edit_popup_invalid_symbol";
constexpr std::string_view InvalidNameAlert = "profile_edit_popup_invalid_name";
constexpr std::string_view ExplicitNameAlert = "profile_edit_popup_explicit_name";
constexpr std::string_view SaveSuccessAlert = "profile_edit_popup_save_success";
constexpr std::string_view AvatarNotSelectedAlert = "profile_edit_popup_avatar_not_selected";
constexpr std::string_view SeasonPassNotActiveAlert = "profile_edit_popup_season_pass_not_active";
}  // namespace PlayerProfileEditPopup

}  // namespace Infrastructure::LocKeys
