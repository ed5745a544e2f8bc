#include "bake/Thing.h"

#include "bake/BlockMesh.h"
#include "bake/Preview.h"
#include "bake/SolidMesh.h"

namespace Bake {

namespace {

// The last one only throws shadows.
constexpr std::array<Detail, 4> Levels{{{0.0045f, 560}, {0.011f, 240}, {0.02f, 120}, {0.06f, 40}}};

void DrawFaceOf(const FacePlan& face, Picture& picture) {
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
    if (recipe.light != 1 || recipe.vivid != 1) Tone(picture, recipe.light, recipe.vivid);
    if (recipe.face) DrawFaceOf(*recipe.face, picture);
    return picture;
}

// Icons show a thing a little from above, however it lies on the table.
float IconView(const Recipe& recipe) {
    return std::clamp(38.0f + recipe.tilt, 20.0f, 88.0f);
}

// Each level is made from the one before it, which is much quicker than starting from the finest mesh every
// time.
std::vector<FineMesh> LevelsOf(const FineMesh& fine) {
    std::vector<FineMesh> levels;
    for (const Detail& detail : Levels)
        levels.push_back(Simplify(levels.empty() ? fine : levels.back(), detail));
    return levels;
}

}  // namespace

Thing BakeThing(const Recipe& recipe, const PictureBook& pictures) {
    Thing thing;
    FineMesh fine;
    std::vector<FineMesh> levels;
    if (recipe.solid) {
        const SolidMesh solid(*recipe.solid, recipe.face, SkinSize);
        thing.skin = solid.Skin();
        fine = Simplify(solid.Surface(), {0.0005f, 5000});
        const float length = 1 / PlacementOf(fine).scale;
        auto dress = [&](const FineMesh& mesh, float error) {
            const auto blocks = MeshOfBlocks(*recipe.solid, error * length);
            return blocks ? solid.DressBlocks(*blocks) : solid.Dress(mesh);
        };
        thing.icon = Render(Finish(dress(fine, 0.001f)), thing.skin, 128, {IconView(recipe), 0, 0.97f});
        levels = LevelsOf(fine);
        for (size_t i = 0; i < levels.size(); ++i) {
            const bool isShadow = i + 1 == levels.size();
            levels[i] = isShadow ? solid.Dress(levels[i]) : dress(levels[i], 0.6f * Levels[i].error);
        }
    } else {
        thing.icon = PaintPicture(recipe, pictures);
        thing.skin = BleedColours(thing.icon);
        fine = Inflate(thing.icon, recipe.cushion);
        levels = LevelsOf(fine);
    }

    const Placement placement = PlacementOf(fine);
    Apply(placement, fine);
    thing.model.name = recipe.name;
    thing.model.extent = placement.extent;
    thing.model.size = recipe.size;
    thing.model.hull = HullOf(fine);
    for (FineMesh& level : levels) {
        Apply(placement, level);
        thing.model.levels.push_back(Finish(level));
    }
    return thing;
}

}  // namespace Bake
