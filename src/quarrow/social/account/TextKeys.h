// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace PlayerName {
constexpr std::string_view Name = "player_name";
constexpr std::string_view Copied = "player_name_copied";
}  // namespace PlayerName

}  // namespace Infrastructure::LocKeys
