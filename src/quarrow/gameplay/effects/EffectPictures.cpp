#include "quarrow/gameplay/effects/EffectPictures.h"

#include "engine/assets/Picture.h"

namespace Features::Level {

using namespace Engine;

namespace {

constexpr int Cell = 128;
constexpr int Shapes = static_cast<int>(EffectShape::Blast) + 1;

// A cloud is a heap of balls that melt into each other: where each lies, and how large it is.
constexpr Vec3 CloudBalls[] = {{-0.03f, 0.04f, 0.5f},  {-0.5f, 0.02f, 0.38f},  {-0.26f, 0.46f, 0.37f},
                               {0.27f, 0.42f, 0.4f},   {0.53f, -0.04f, 0.34f}, {0.28f, -0.44f, 0.38f},
                               {-0.28f, -0.42f, 0.39f}};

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
            // The balls melt into each other.
            float near = 0;
            for (const Vec3& ball : CloudBalls)
                near += std::exp(-16 * (glm::distance(at, Vec2(ball)) - ball.z));
            return glm::smoothstep(0.0f, 0.1f, std::log(near) / 16);
        }
        case EffectShape::Blast: {
            // Short rays that fade outwards.
            float rays = 0.5f + 0.5f * std::cos(std::atan2(at.x, at.y) * 11);
            float rest = std::max(1 - distance, 0.0f);
            return std::min(glm::smoothstep(0.0f, 0.55f, rest) + 0.6f * rays * rest, 1.0f);
        }
    }
    return 0;
}

// The colour of the shape at a place: a blast is white-hot in its middle, clouds have the light above their
// left side and warm shades, all others are white.
Vec3 Paint(EffectShape shape, Vec2 at) {
    if (shape == EffectShape::Blast)
        return glm::mix(Vec3(1), Vec3(1, 0.8f, 0.2f), glm::smoothstep(0.45f, 0.85f, glm::length(at)));
    if (shape != EffectShape::Cloud) return Vec3(1);
    float weights = 0, light = 0;
    for (const Vec3& ball : CloudBalls) {
        Vec2 side = (at - Vec2(ball)) / ball.z;
        float height = std::sqrt(std::max(1.15f - glm::dot(side, side), 0.0f));
        float weight = std::exp(16 * height * ball.z);
        weights += weight;
        light += weight * glm::dot(Vec3(side, height), glm::normalize(Vec3(-0.35f, 0.7f, 0.6f)));
    }
    float lit = light / weights + 0.25f * glm::dot(at, Vec2(-0.4f, 0.9f));
    return glm::mix(Vec3(0.88f, 0.7f, 0.8f), Vec3(1), glm::smoothstep(-0.2f, 0.7f, lit));
}

Picture PaintSheet() {
    Picture sheet(Cell * Shapes, Cell);
    for (int y = 0; y < sheet.height; ++y) {
        for (int x = 0; x < sheet.width; ++x) {
            Vec2 at(static_cast<float>(x % Cell) + 0.5f, Cell - 0.5f - static_cast<float>(y));
            at = at * (2.0f / Cell) - 1.0f;
            auto shape = static_cast<EffectShape>(x / Cell);
            uint8_t* pixel = sheet.At(x, y);
            Vec3 color = Paint(shape, at);
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<uint8_t>(255 * color[i] + 0.5f);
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
