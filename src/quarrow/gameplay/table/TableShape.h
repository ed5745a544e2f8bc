// Tables from a few lines of text, each letter a square of floor:
//
//     MakeTable("TableStairs", {"XX..",
//                               "XXXX"}, 6)
//
// gives floor, frame, walls and corners around the middle of the drawing, the first line farthest from the
// player.
#pragma once

#include <string_view>

#include "quarrow/gameplay/level_data/TableData.h"

namespace Features::LevelConfiguration {

// `cell`: the length of a square, more than two corners long.
LevelTableDto MakeTable(std::string id, const std::vector<std::string_view>& rows, float cell);

}  // namespace Features::LevelConfiguration
