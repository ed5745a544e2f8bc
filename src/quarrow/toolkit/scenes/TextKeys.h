// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Support {
constexpr std::string_view SupportButton = "support_button";
}  // namespace Support

}  // namespace Infrastructure::LocKeys
