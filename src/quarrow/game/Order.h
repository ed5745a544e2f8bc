// In which order the services of each scope take their turns, where that matters: one list for loading,
// saving and ticking, and one for starting and ending. Services that a list doesn't name come after the
// others, in the order of their features.
#pragma once

#include <span>
#include <string_view>

namespace Infrastructure::Order {

using Names = std::span<const std::string_view>;

// For the whole run.
extern const Names Run, RunStart;
extern const Names Menu, MenuStart;
extern const Names Level, LevelStart;
// The pools, whose things are drawn in this order, the last one on top.
extern const Names Pools;

}  // namespace Infrastructure::Order
