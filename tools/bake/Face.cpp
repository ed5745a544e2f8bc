#include "bake/Face.h"

#include "bake/PictureTools.h"

namespace Bake {

namespace {

const Vec3 Dark = Vec3(0x33, 0x16, 0x2E) / 255.0f;
const Vec3 White(1.0f);
const Vec3 Mouth = Vec3(0x8E, 0x12, 0x35) / 255.0f;
const Vec3 TongueRed = Vec3(0xFF, 0x6B, 0x86) / 255.0f;
const Vec3 Blush = Vec3(0xFF, 0x5C, 0x7A) / 255.0f;

// All shapes answer a distance, below 0 inside.
float Ellipse(Vec2 p, Vec2 middle, Vec2 radius) {
    const Vec2 q = (p - middle) / radius;
    return (glm::length(q) - 1.0f) * std::min(radius.x, radius.y);
}

// A round-ended line bent like a smile: the lower part of a circle, or the upper one for eyes closed in joy.
float Arc(Vec2 p, Vec2 middle, float radius, float halfAngle, float thickness, bool up) {
    Vec2 q = p - middle;
    if (up) q.y = -q.y;
    q.x = std::abs(q.x);
    const Vec2 end(std::sin(halfAngle) * radius, std::cos(halfAngle) * radius);
    const bool beside = q.x * end.y > q.y * end.x;
    const float distance = beside ? glm::distance(q, end) : std::abs(glm::length(q) - radius);
    return distance - thickness;
}

class Layers {
public:
    explicit Layers(float blur) : blur_(blur) {}

    void Add(float distance, Vec3 colour, float opacity = 1.0f, float softness = 0.0f) {
        const float edge = blur_ + softness;
        const float alpha = opacity * std::clamp(0.5f - distance / edge, 0.0f, 1.0f);
        const float sum = alpha + result_.w * (1 - alpha);
        if (sum <= 0) return;
        result_ = Vec4((colour * alpha + Vec3(result_) * result_.w * (1 - alpha)) / sum, sum);
    }
    Vec4 Result() const { return result_; }

private:
    float blur_;
    Vec4 result_{0};
};

void AddOpenEye(Layers& layers, Vec2 p, Vec2 middle) {
    layers.Add(Ellipse(p, middle, {0.19f, 0.25f}), Dark);
    layers.Add(Ellipse(p, middle + Vec2(-0.05f, -0.10f), {0.08f, 0.09f}), White);
    layers.Add(Ellipse(p, middle + Vec2(0.07f, 0.11f), {0.035f, 0.04f}), White, 0.85f);
}

void AddClosedEye(Layers& layers, Vec2 p, Vec2 middle) {
    layers.Add(Arc(p, middle + Vec2(0, 0.12f), 0.18f, 1.25f, 0.05f, true), Dark);
}

void AddOpenMouth(Layers& layers, Vec2 p, Vec2 middle, float width) {
    // The lower half of a circle with soft corners.
    const float bowl = std::max(Ellipse(p, middle, {width, width * 1.05f}), middle.y - p.y) - 0.03f;
    layers.Add(bowl, Dark);
    layers.Add(bowl + 0.035f, Mouth);
    layers.Add(
        std::max(bowl + 0.045f, Ellipse(p, middle + Vec2(0, width * 0.95f), {width * 0.7f, width * 0.5f})),
        TongueRed);
}

}  // namespace

Vec4 FaceAt(Vec2 p, Look look, float blur) {
    Layers layers(blur);
    if (std::abs(p.x) > 1.2f || p.y < -0.5f || p.y > 1.0f) return layers.Result();
    for (float side : {-1.0f, 1.0f}) {
        layers.Add(Ellipse(p, {side * 0.83f, 0.3f}, {0.17f, 0.11f}), Blush, 0.6f, 0.1f);
        const bool closed = look == Look::Joy || (look == Look::Wink && side > 0);
        closed ? AddClosedEye(layers, p, {side * 0.5f, 0}) : AddOpenEye(layers, p, {side * 0.5f, 0});
    }
    switch (look) {
        case Look::Eyes:  // for those who have a mouth or a beak of their own
            break;
        case Look::Happy:
        case Look::Joy:
            AddOpenMouth(layers, p, {0, 0.22f}, 0.24f);
            break;
        case Look::Smile:
        case Look::Wink:
            layers.Add(Arc(p, {0, 0.1f}, 0.24f, 1.0f, 0.048f, false), Dark);
            break;
        case Look::Tongue:
            layers.Add(std::max(Ellipse(p, {0.08f, 0.36f}, {0.11f, 0.2f}), 0.33f - p.y), TongueRed);
            layers.Add(Arc(p, {0, 0.1f}, 0.24f, 1.0f, 0.048f, false), Dark);
            break;
    }
    return layers.Result();
}

void DrawFace(Picture& picture, Look look, Vec2 at, float size, float degrees) {
    const float turn = degrees * Pi / 180.0f;
    const Vec2 right(std::cos(turn), std::sin(turn)), down(-std::sin(turn), std::cos(turn));
    const Vec2 canvas(picture.width, picture.height);
    const float scale = 1.0f / (size * canvas.x);
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const Vec2 offset = (Vec2(x, y) + 0.5f - at * canvas) * scale;
            const Vec4 face = FaceAt({glm::dot(offset, right), glm::dot(offset, down)}, look, scale * 1.5f);
            uint8_t* pixel = picture.At(x, y);
            if (pixel[3] > 0) BlendPixel(pixel, Vec3(face), face.w * static_cast<float>(pixel[3]) / 255.0f);
        }
    }
}

}  // namespace Bake
