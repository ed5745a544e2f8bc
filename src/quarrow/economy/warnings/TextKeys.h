// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Currency {
constexpr std::string_view NotEnough = "not_enough_currency";
}  // namespace Currency

namespace Warning {
constexpr std::string_view FullDisk = "warning_full_disk";
}  // namespace Warning

}  // namespace Infrastructure::LocKeys
