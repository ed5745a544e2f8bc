// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace Character {
constexpr std::string_view Size = "character_size";
constexpr std::string_view LevelUp = "character_lvlup_size";
constexpr std::string_view SizeUp = "character_size_up";
}  // namespace Character

}  // namespace Infrastructure::LocKeys
