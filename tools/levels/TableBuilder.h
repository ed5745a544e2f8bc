// Tables from an outline: the points of their edge in order, with every side across or away from the player.
//
//     BuildTable("TableKey", {{0, 0}, {14, 0}, {14, 8}, {9, 8}, {9, 20}, {5, 20}, {5, 8}, {0, 8}})
//
// The inside is cut into rectangles, and a block made of each.
#pragma once

#include "levels/TableBlock.h"

namespace Levels {

// Whether two sides that are no neighbours meet; the last point joins the first.
bool HasIntersections(const std::vector<Engine::Vec2>& points);

// Throws std::runtime_error for an outline that no table can have. The outline's middle becomes the table's.
Features::LevelConfiguration::LevelTableDto BuildTable(std::string id,
                                                       const std::vector<Engine::Vec2>& outline);

}  // namespace Levels
