// The friendly face of things whose kind smiles, drawn from a few round shapes so that all of them are
// family.
#pragma once

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"

namespace Bake {

using namespace Engine;

enum class Look { Happy, Smile, Joy, Wink, Tongue };

// Colour and cover at a place of the face. The eyes stand at (-0.5, 0) and (0.5, 0), y runs down; `blur` is
// the width of a soft edge.
Vec4 FaceAt(Vec2 at, Look look, float blur);

// Middle between the eyes and distance of the eyes, in shares of the picture.
void DrawFace(Picture& picture, Look look, Vec2 at, float size, float degrees);

}  // namespace Bake
