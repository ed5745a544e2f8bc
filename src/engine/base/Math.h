// Vectors, rotations and colours: glm under the names that the rest of the code uses.
// Axes: x right, y up, z away from the player. Angles are degrees wherever a name does not say otherwise.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Engine {

using Vec2 = glm::vec2;
using IVec2 = glm::ivec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

constexpr float Pi = 3.14159265358979f;
constexpr Quat NoRotation{1.0f, 0.0f, 0.0f, 0.0f};

// An sRGB colour with straight alpha, each channel 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // Rgb(0x2C1B66) reads as designers write it; alpha beside it.
    static constexpr Color Rgb(uint32_t hex, float alpha = 1.0f) {
        return {((hex >> 16) & 255) / 255.0f, ((hex >> 8) & 255) / 255.0f, (hex & 255) / 255.0f, alpha};
    }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
};

constexpr Color Lerp(const Color& a, const Color& b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// An axis-aligned rectangle, `min` inclusive.
struct Rect {
    Vec2 min{0, 0};
    Vec2 size{0, 0};

    Vec2 Max() const { return min + size; }
    Vec2 Center() const { return min + size * 0.5f; }
    bool Contains(Vec2 p) const {
        return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y;
    }
    bool operator==(const Rect&) const = default;
};

// A box in space whose sides follow the axes.
struct Bounds {
    Vec3 min{0, 0, 0};
    Vec3 max{0, 0, 0};

    Vec3 Size() const { return max - min; }
    Vec3 Center() const { return (min + max) * 0.5f; }
    bool operator==(const Bounds&) const = default;
};

// Rotation about z, then x, then y, in degrees; the way back reports 0 to 360.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(const Quat& rotation);

}  // namespace Engine
