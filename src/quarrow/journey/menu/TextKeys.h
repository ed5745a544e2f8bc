// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Team {
constexpr std::string_view TeamsText = "teams";
}  // namespace Team

namespace SuperSpeedActivationPopup {
constexpr std::string_view Header = "ss_activation_popup_header";
constexpr std::string_view Description = "ss_activation_popup_description";
}  // namespace SuperSpeedActivationPopup

}  // namespace Infrastructure::LocKeys
