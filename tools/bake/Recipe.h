// How a kind of thing is made, as content/things/*.json tells it. content/things/README.md explains each
// field to designers.
#pragma once

#include "bake/ContentFile.h"
#include "bake/Face.h"
#include "bake/Inflate.h"
#include "bake/PictureTools.h"

namespace Bake {

struct FaceRecipe {
    Look look = Look::Happy;
    std::optional<Vec2> at;     // middle of the eyes; the widest place when left out
    std::optional<float> size;  // distance of the eyes
    float turn = 0;
};

struct Recipe {
    std::string name;
    std::string picture;
    std::vector<Recolour> recolour;
    std::optional<std::array<float, 4>> crop;
    float turn = 0;
    Cushion cushion;
    std::optional<FaceRecipe> face;
    float size = 1;
};

// Every recipe of the folder, by name. Throws std::runtime_error that names the file, the kind and the field.
std::vector<Recipe> ReadRecipes(const std::filesystem::path& folder);

std::vector<Recolour> RecolourFrom(const Json& json);

}  // namespace Bake
