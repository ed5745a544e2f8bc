// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace CloudSavePopup {
constexpr std::string_view Header = "cloud_save_popup_header";
constexpr std::string_view Text = "cloud_save_popup_text";
constexpr std::string_view Here = "cloud_save_popup_here";
constexpr std::string_view Cloud = "cloud_save_popup_cloud";
constexpr std::string_view Keep = "cloud_save_popup_keep";
}  // namespace CloudSavePopup

}  // namespace Infrastructure::LocKeys
