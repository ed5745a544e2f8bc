// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Common {
constexpr std::string_view TapToContinue = "tap_to_continue";
constexpr std::string_view Locked = "locked";
constexpr std::string_view Level = "level";
constexpr std::string_view ComingSoon = "coming_soon";
constexpr std::string_view Free = "free";
constexpr std::string_view Continue = "continue";
constexpr std::string_view Activate = "activate";
constexpr std::string_view OneMoment = "one_moment";  // the player waits for a server or a store
}  // namespace Common

}  // namespace Infrastructure::LocKeys
