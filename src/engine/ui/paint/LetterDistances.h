// Draws a letter as distances from its outline: 128 on the outline, more inside, less outside. The shader
// cuts sharp letters of any size and outlines of any width from them.
#pragma once

#include <cstdint>

#include "engine/base/Math.h"

struct FT_FaceRec_;

namespace Engine {

// Writes `size` pixels, with the letter `spread` pixels away from every edge. Distances beyond `spread` are
// cut off. The face's pixel size says how large the letter is. About 0.2 ms at 96 pixels, on any
// thread.
void DrawLetterDistances(FT_FaceRec_* face, uint32_t glyph, int spread, IVec2 size, uint8_t* pixels);

}  // namespace Engine
