// The meshes that tables are built of. A border is one profile, cut in three: the rounded frame on top, the
// wall below it, and the foot. It stands on the table's edge (x = 0 here, outwards is +x) and runs along z, 1
// long, to be scaled.
//
//     corner of the table that points out: the profile turned round the point 1 unit inside both edges
//     corner that points in: two borders that meet in a mitre, each arm 1 long
//
// Corners are made for the one whose edges run from the corner towards -x and -z; others are that one turned.
#pragma once

#include <memory>

#include "engine/assets/Model.h"
#include "quarrow/gameplay/level_data/TableData.h"

namespace Features::LevelConfiguration {

// How much of an edge a corner takes.
constexpr float TableCornerLength = 1;

// Null for None.
std::shared_ptr<const Engine::Mesh> MakeTablePiece(TableModelElement element);

}  // namespace Features::LevelConfiguration
