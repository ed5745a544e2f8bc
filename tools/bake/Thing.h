// One kind of thing from its recipe: model, skin and icon.
#pragma once

#include "bake/PictureBook.h"
#include "bake/Recipe.h"
#include "engine/assets/Model.h"

namespace Bake {

constexpr int SkinSize = 256;

struct Thing {
    Model model;
    Picture skin;
    Picture icon;
};

Thing BakeThing(const Recipe& recipe, const PictureBook& pictures);

}  // namespace Bake
