#include "quarrow/gameplay/effects/EffectPictures.h"

#include "engine/assets/Picture.h"

namespace Features::Level {

using namespace Engine;

namespace {

constexpr int Cell = 128;

float Edge(float distance, float softness) {
    return std::clamp(0.5f - distance / softness, 0.0f, 1.0f);
}

// How much of the shape lies at a place; the cell reaches from -1 to 1, y up.
float Cover(EffectShape shape, Vec2 at) {
    float distance = glm::length(at);
    switch (shape) {
        case EffectShape::Glow: {
            float light = std::clamp(1 - distance, 0.0f, 1.0f);
            return light * light * (3 - 2 * light);
        }
        case EffectShape::Spark: {
            // Four points with hollow sides.
            Vec2 side = glm::abs(at);
            return Edge(std::sqrt(side.x) + std::sqrt(side.y) - 0.94f, 0.08f);
        }
        case EffectShape::Ring:
            return Edge(std::abs(distance - 0.84f) - 0.09f, 0.12f);
        case EffectShape::Arrow: {
            // A plump chevron that points up.
            Vec2 arm(std::abs(at.x), at.y);
            Vec2 from(0, 0.38f), to(0.62f, -0.24f);
            float along =
                std::clamp(glm::dot(arm - from, to - from) / glm::dot(to - from, to - from), 0.0f, 1.0f);
            return Edge(glm::distance(arm, glm::mix(from, to, along)) - 0.24f, 0.05f);
        }
    }
    return 0;
}

Picture PaintSheet() {
    Picture sheet(Cell * 4, Cell);
    for (int y = 0; y < sheet.height; ++y) {
        for (int x = 0; x < sheet.width; ++x) {
            Vec2 at(static_cast<float>(x % Cell) + 0.5f, Cell - 0.5f - static_cast<float>(y));
            uint8_t* pixel = sheet.At(x, y);
            pixel[0] = pixel[1] = pixel[2] = 255;
            pixel[3] = static_cast<uint8_t>(
                255 * Cover(static_cast<EffectShape>(x / Cell), at * (2.0f / Cell) - 1.0f) + 0.5f);
        }
    }
    return sheet;
}

}  // namespace

SheetPart EffectPicture(RenderWorld& world, EffectShape shape) {
    SheetPart part = world.AddPicture("level effects", PaintSheet);
    part.area = {{0.25f * static_cast<float>(shape), 0}, {0.25f, 1}};
    return part;
}

}  // namespace Features::Level
