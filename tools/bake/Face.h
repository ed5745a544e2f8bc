// The friendly face of things whose kind smiles, drawn from a few round shapes so that all of them are
// family.
#pragma once

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"

namespace Bake {

using namespace Engine;

enum class Look { Happy, Smile, Joy, Wink, Tongue, Eyes };

// Colour and cover at a place of the face. The eyes stand at (-0.5, 0) and (0.5, 0), y runs down; `blur` is
// the width of a soft edge.
Vec4 FaceAt(Vec2 at, Look look, float blur);

// Where a face sits. Places and lengths are shares of the picture, or of the view of a solid.
struct FacePlan {
    Look look = Look::Happy;
    std::optional<Vec2> at;     // middle between the eyes; the widest place when left out
    std::optional<float> size;  // distance of the eyes
    float turn = 0;             // degrees
    float from = 50;            // how high above the table one looks into the face of a solid, in degrees
};

void DrawFace(Picture& picture, Look look, Vec2 at, float size, float degrees);

}  // namespace Bake
