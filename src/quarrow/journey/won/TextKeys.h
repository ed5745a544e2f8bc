// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace CompletePopup {
// One of them, by chance.
constexpr std::string_view Headers[] = {"popup_compl_hdr", "popup_compl_hdr_2", "popup_compl_hdr_3"};
constexpr std::string_view Btn = "popup_compl_btn";
}  // namespace CompletePopup

}  // namespace Infrastructure::LocKeys
