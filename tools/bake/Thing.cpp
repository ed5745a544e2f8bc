#include "bake/Thing.h"

namespace Bake {

namespace {

constexpr std::array<int, 3> VerticesOfLevels{440, 230, 110};

void DrawFaceOf(const FaceRecipe& face, Picture& picture) {
    const Widest widest = WidestPlaceOf(picture);
    const float size = face.size.value_or(widest.radius * 0.95f);
    // The mouth lies below the eyes: their middle stands a little higher than the face's own.
    const Vec2 at = face.at.value_or(widest.at - Vec2(0, 0.12f * size));
    DrawFace(picture, face.look, at, size, face.turn);
}

Picture PaintPicture(const Recipe& recipe, const PictureBook& pictures) {
    Picture picture = pictures.Load(recipe.picture);
    if (recipe.crop) {
        const auto& [x0, y0, x1, y1] = *recipe.crop;
        picture = Crop(picture, {x0, y0}, {x1, y1});
    }
    if (recipe.turn != 0) picture = Turn(picture, recipe.turn);
    if (picture.width != SkinSize || picture.height != SkinSize)
        picture = Resize(picture, SkinSize, SkinSize);
    for (const Recolour& recolour : recipe.recolour) Apply(recolour, picture);
    if (recipe.face) DrawFaceOf(*recipe.face, picture);
    return picture;
}

}  // namespace

Thing BakeThing(const Recipe& recipe, const PictureBook& pictures) {
    const Picture picture = PaintPicture(recipe, pictures);
    FineMesh fine = Inflate(picture, recipe.cushion);

    Thing thing;
    thing.model.name = recipe.name;
    thing.model.extent = SettleOnFoot(fine);
    thing.model.size = recipe.size;
    thing.model.hull = HullOf(fine);
    for (int vertices : VerticesOfLevels) thing.model.levels.push_back(Simplify(fine, vertices));
    thing.skin = BleedColours(picture);
    thing.icon = picture;
    return thing;
}

}  // namespace Bake
