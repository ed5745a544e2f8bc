#include "quarrow/gameplay/effects/EffectPictures.h"

#include "engine/assets/Picture.h"

namespace Features::Level {

using namespace Engine;

namespace {

constexpr int Cell = 128;
constexpr int Shapes = static_cast<int>(EffectShape::Blast) + 1;

// A cartoon cloud is a heap of balls: where each lies and how large it is.
constexpr Vec3 CloudBalls[] = {{0, 0.02f, 0.56f},      {-0.46f, -0.12f, 0.4f}, {0.47f, -0.1f, 0.4f},
                               {-0.24f, 0.38f, 0.42f}, {0.3f, 0.36f, 0.4f},    {0.02f, -0.42f, 0.42f}};

float Edge(float distance, float softness) {
    return std::clamp(0.5f - distance / softness, 0.0f, 1.0f);
}

// How much of the shape lies at a place; the cell reaches from -1 to 1, y up.
float Cover(EffectShape shape, Vec2 at) {
    float distance = glm::length(at);
    switch (shape) {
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
        case EffectShape::Cloud: {
            float outside = 1;
            for (const Vec3& ball : CloudBalls)
                outside = std::min(outside, glm::distance(at, Vec2(ball)) - ball.z);
            return Edge(outside, 0.04f);
        }
        case EffectShape::Blast: {
            // A star of nine short, blunt points.
            float turn = std::atan2(at.x, at.y) * (9 / (2 * glm::pi<float>()));
            float valley = 2 * std::abs(turn - std::round(turn));
            return Edge(distance - glm::mix(0.93f, 0.6f, valley), 0.05f);
        }
    }
    return 0;
}

// How light the shape is at a place: clouds are balls with the light above their left side, all others are
// flat.
float Light(EffectShape shape, Vec2 at) {
    if (shape != EffectShape::Cloud) return 1;
    float height = 0, light = 0.62f;
    for (const Vec3& ball : CloudBalls) {
        Vec2 side = (at - Vec2(ball)) / ball.z;
        float up = 1 - glm::dot(side, side);
        if (up <= 0 || std::sqrt(up) * ball.z <= height) continue;
        height = std::sqrt(up) * ball.z;
        float lit = glm::dot(Vec3(side, std::sqrt(up)), glm::normalize(Vec3(-0.45f, 0.75f, 0.6f)));
        light = glm::mix(0.62f, 1.0f, glm::smoothstep(-0.1f, 0.65f, lit));
    }
    return light;
}

Picture PaintSheet() {
    Picture sheet(Cell * Shapes, Cell);
    for (int y = 0; y < sheet.height; ++y) {
        for (int x = 0; x < sheet.width; ++x) {
            Vec2 at(static_cast<float>(x % Cell) + 0.5f, Cell - 0.5f - static_cast<float>(y));
            at = at * (2.0f / Cell) - 1.0f;
            auto shape = static_cast<EffectShape>(x / Cell);
            uint8_t* pixel = sheet.At(x, y);
            pixel[0] = pixel[1] = pixel[2] = static_cast<uint8_t>(255 * Light(shape, at) + 0.5f);
            pixel[3] = static_cast<uint8_t>(255 * Cover(shape, at) + 0.5f);
        }
    }
    return sheet;
}

}  // namespace

SheetPart EffectPicture(RenderWorld& world, EffectShape shape) {
    SheetPart part = world.AddPicture("level effects", PaintSheet);
    part.area = {{static_cast<float>(shape) / Shapes, 0}, {1.0f / Shapes, 1}};
    return part;
}

}  // namespace Features::Level
