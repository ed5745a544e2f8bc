// Coarse meshes of solids that are blocks set together: bricks, boxes, slices, biscuits.
//
// Thinned out of a fine mesh, their edges and knobs would be ragged. Made shape by shape they need fewer
// corners, and these lie evenly; the light on them carries the rest of the roundness.
#pragma once

#include "bake/MeshTools.h"
#include "bake/Solid.h"

namespace Bake {

// Nothing for a solid that has other shapes, deep cuts, or parts that run into each other. `error` is how far
// the outline may be off.
std::optional<FineMesh> MeshOfBlocks(const Solid& solid, float error);

}  // namespace Bake
