// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace CompletePopup {
constexpr std::string_view Header = "popup_compl_hdr";
constexpr std::string_view Btn = "popup_compl_btn";
}  // namespace CompletePopup

}  // namespace Infrastructure::LocKeys
