// How a kind of thing is made, as content/things/*.json tells it. content/things/README.md explains each
// field to designers.
#pragma once

#include "bake/ContentFile.h"
#include "bake/Face.h"
#include "bake/Inflate.h"
#include "bake/PictureTools.h"
#include "bake/Solid.h"

namespace Bake {

struct Recipe {
    std::string name;
    // One of the two: a picture to inflate, or a solid.
    std::string picture;
    std::optional<Solid> solid;
    float tilt = 0;  // how far the solid leans back, in degrees

    std::vector<Recolour> recolour;
    float light = 1, vivid = 1;
    std::optional<std::array<float, 4>> crop;
    float turn = 0;
    Cushion cushion;
    std::optional<FacePlan> face;
    float size = 1;
};

// Every recipe of the folder, by name. Throws std::runtime_error that names the file, the kind and the field.
std::vector<Recipe> ReadRecipes(const std::filesystem::path& folder);

std::vector<Recolour> RecolourFrom(const Json& json);

}  // namespace Bake
