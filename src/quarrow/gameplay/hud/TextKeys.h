// The keys of this folder's texts; the texts lie in content/tables/LocalizationConfig.json.
#pragma once

#include <string_view>

namespace Infrastructure::LocKeys {

namespace MetaHud {
constexpr std::string_view StartGame = "metahud_start_game";
constexpr std::string_view DifficultyHard = "metahud_difficulty_hard";
constexpr std::string_view DifficultyVeryHard = "metahud_difficulty_very_hard";
constexpr std::string_view DifficultyInsane = "metahud_difficulty_insane";
}  // namespace MetaHud

}  // namespace Infrastructure::LocKeys
