// Draws models without a graphics card: for their icons, and for the sheet on which people look at all of
// them.
#pragma once

#include "engine/assets/Model.h"
#include "engine/assets/Picture.h"

namespace Bake {

using namespace Engine;

struct View {
    float elevation = 62;  // degrees above the table
    float turn = 0;        // degrees about the vertical
    float fill = 0.94f;    // share of the picture that the model takes
};

// The model alone on a clear ground, its edges smooth.
Picture Render(const Mesh& mesh, const Picture& skin, int size, const View& view);

struct SheetEntry {
    const Mesh* mesh;
    const Picture* skin;
};
// All models in rows on the table's blue, each with its shadow.
Picture RenderSheet(std::span<const SheetEntry> entries, int tile, int columns);

}  // namespace Bake
