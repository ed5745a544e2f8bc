// What every shader of the world knows: camera, light and opening. Colours are squared on their way in and
// rooted on their way out, which is close to linear light at a fraction of the price.
#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace Engine {

struct FrameBlock {
    static constexpr int Slot = 0;

    Mat4 viewProjection;
    Vec4 eye;
    Vec4 sun;      // towards it; w: how far along the ground a shadow reaches for each unit of height
    Vec4 opening;  // x, z, radius, depth
    Vec4 rim;      // colour; w: width as a share of the radius
    Vec4 wall;
    Vec4 bottom;
    Vec4 bounce;      // colour of the light that the ground throws back; w: how many rectangles of ground
    Vec4 filledRim;   // colour; w: share of the rim
    Vec4 pixel;       // size of one, as shares of the picture; z: seconds; w: where the filled rim begins
    Vec4 ground[12];  // smallest and largest x and z
};

inline Vec4 LinearLight(const Color& color) {
    return {color.r * color.r, color.g * color.g, color.b * color.b, color.a};
}

constexpr std::string_view FrameText = R"(
layout(std140) uniform Frame {
    mat4 viewProjection;
    vec4 eye;
    vec4 sun;
    vec4 opening;
    vec4 rim;
    vec4 wall;
    vec4 bottom;
    vec4 bounce;
    vec4 filledRim;
    vec4 pixel;
    vec4 ground[12];
};

// Soft light from all round: the sun reaches past the edge, the sky fills in, the ground throws its colour back.
// What lies flat shows its own colour.
vec3 LightOn(vec3 normal) {
    float lit = dot(normal, sun.xyz) * 0.5 + 0.5;
    vec3 ambient = mix(bounce.rgb, vec3(0.42, 0.45, 0.53), normal.y * 0.5 + 0.5);
    return ambient + vec3(0.69, 0.66, 0.56) * lit * lit;
}

// A broad, soft reflection of the lamp and a paler edge, as on a glazed toy.
float GlossOn(vec3 normal, vec3 toEye, float tightness) {
    float shine = max(dot(normal, normalize(sun.xyz + toEye)), 0.0);
    return pow(shine, tightness);
}
)";

}  // namespace Engine
