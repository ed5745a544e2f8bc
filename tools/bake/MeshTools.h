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

// The way to the game's measures: largest extent 1, the middle over the origin, the foot on y = 0.
struct Placement {
    Vec3 foot{0};
    float scale = 1;
    Vec3 extent{1};  // afterwards
};
Placement PlacementOf(const FineMesh& mesh);
void Apply(const Placement& placement, FineMesh& mesh);

// How much a level of detail may give away: simple shapes need fewer vertices than busy ones for the same
// look.
struct Detail {
    float error;   // how far the surface may move, in shares of the thing's length
    int vertices;  // at most about so many
};
FineMesh Simplify(const FineMesh& mesh, const Detail& detail);

// Sorts triangles and vertices: those seen from above come first.
Mesh Finish(const FineMesh& mesh);

// Support points in twenty directions; the lowest five are set on the foot's plane so that the thing rests
// there.
std::vector<Vec3> HullOf(const FineMesh& mesh);

}  // namespace Bake
