// From a fine mesh to what the game needs: a thing of length 1 standing on its foot, in three levels of
// detail, and the few points of its collision shape.
#pragma once

#include "engine/assets/Model.h"

namespace Bake {

using namespace Engine;

struct FineMesh {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
};

// Moves and scales the mesh so that its largest extent is 1, its middle lies over the origin and its foot on
// y = 0. Answers its new extent.
Vec3 SettleOnFoot(FineMesh& mesh);

// The same shape with about this many vertices, its triangles sorted so that those seen from above come
// first.
Mesh Simplify(const FineMesh& mesh, int vertices);

// Support points in twenty directions; the lowest five are set on the foot's plane so that the thing rests
// there.
std::vector<Vec3> HullOf(const FineMesh& mesh);

}  // namespace Bake
