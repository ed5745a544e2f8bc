// One kind of thing from its recipe: model, skin and icon.
#pragma once

#include "bake/Recipe.h"
#include "engine/assets/Model.h"

namespace Bake {

constexpr int SkinSize = 256;

struct Thing {
    Model model;
    Picture skin;
};

// The installed pictures, by code point ("1f34e").
class PictureSource {
public:
    explicit PictureSource(std::filesystem::path folder) : folder_(std::move(folder)) {}
    Picture Load(const std::string& name) const;

private:
    std::filesystem::path folder_;
};

Thing BakeThing(const Recipe& recipe, const PictureSource& pictures);

}  // namespace Bake
