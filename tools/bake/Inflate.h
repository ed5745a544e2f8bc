// Blows a silhouette up into a cushion that wears its picture on both sides.
#pragma once

#include "bake/MeshTools.h"
#include "engine/assets/Picture.h"

namespace Bake {

struct Cushion {
    float plumpness = 1.0f;  // 1: a disc becomes a slightly flattened ball
    // Above 0 the thing is a biscuit of this thickness (share of the picture's width) with a round edge.
    float thickness = 0.0f;
};

// The widest place of the silhouette: where a face looks best. In shares of the picture, from its top left.
struct Widest {
    Vec2 at{0.5f, 0.5f};
    float radius = 0.5f;
};
Widest WidestPlaceOf(const Picture& picture);

// Lies on its back: the picture's top points away from the player.
FineMesh Inflate(const Picture& picture, const Cushion& cushion);

}  // namespace Bake
