// The shaders of the interface: one vertex shader and one fragment shader, built once for each PaintShader
// with its name defined. What the numbers of a PaintQuad mean to them:
//
//              form                                     detail
//     Box      radius above, radius below, soft, line   top line, exact edges, pie start, pie sweep
//     Picture  texels: left, top, right, bottom         shape only, -, pie start, pie sweep
//     Glyph    texels: left, top, right, bottom         grow, distance range, gradient above, gradient below
#pragma once

namespace Engine::PaintShaders {

constexpr const char* Vertex = R"(
layout(location = 0) in vec4 axes;
layout(location = 1) in vec4 body;
layout(location = 2) in vec4 form;
layout(location = 3) in vec4 detail;
layout(location = 4) in vec4 top;
layout(location = 5) in vec4 bottom;
layout(location = 6) in vec4 line;
layout(location = 7) in float opacity;
layout(location = 8) in vec4 clip;
layout(location = 9) in vec2 clipSoft;

uniform vec2 screen;
uniform vec2 texel;

out vec2 point;
out vec2 uv;
out float share;
out vec4 inside;
flat out vec4 topColor;
flat out vec4 bottomColor;
flat out vec4 lineColor;
flat out vec2 halfSize;
flat out vec4 shape;
flat out vec4 extra;
flat out float unit;
flat out vec4 pieEdges;

vec4 Premultiplied(vec4 color) { return vec4(color.rgb * color.a, color.a) * opacity; }

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    // How long a pixel is in the quad's own units.
    unit = inversesqrt(max(abs(axes.x * axes.w - axes.y * axes.z), 1e-9));
    halfSize = body.zw;
    shape = form;
    extra = detail;
#if defined(BOX)
    shape.z = max(form.z, unit);
    point = corner * (halfSize + (1.0 - detail.y) * (shape.z + unit) * 0.5);
#else
    point = corner * halfSize;
#endif

    vec2 at = body.xy + axes.xy * point.x + axes.zw * point.y;
    if (axes.y == 0.0 && axes.z == 0.0) {
        // What the clip hides costs no pixel. One more is left for the smooth edge.
        at = clamp(at, clip.xy - 1.0, max(clip.zw, clip.xy) + 1.0);
        point = (at - body.xy) / axes.xw;
    }
    // Above 1 inside the clip, 0 at its end; a hard edge is smoothed over one pixel.
    inside = vec4(at - clip.xy, clip.zw - at) / max(clipSoft, 1.0).xyxy + step(clipSoft, vec2(1.0)).xyxy * 0.5;
    gl_Position = vec4(at / screen * 2.0 - 1.0, 0.0, 1.0);

    vec2 way = point / max(halfSize, 1e-6) * 0.5 + 0.5;
    uv = mix(form.xy, form.zw, way) * texel;
#if defined(GLYPH)
    share = mix(detail.z, detail.w, way.y);
#else
    share = way.y;
#endif
#if defined(PIE)
    // The two edges of the pie as the directions that point into it.
    float start = detail.z + min(detail.w, 0.0), end = detail.z + max(detail.w, 0.0);
    pieEdges = vec4(cos(start), sin(start), -cos(end), -sin(end));
#endif
    topColor = Premultiplied(top);
    bottomColor = Premultiplied(bottom);
    lineColor = Premultiplied(line);
}
)";

constexpr const char* Fragment = R"(
uniform sampler2D image;
uniform float straight;  // 1: the image's colours aren't multiplied by alpha yet

in vec2 point;
in vec2 uv;
in float share;
in vec4 inside;
flat in vec4 topColor;
flat in vec4 bottomColor;
flat in vec4 lineColor;
flat in vec2 halfSize;
flat in vec4 shape;
flat in vec4 extra;
flat in float unit;
flat in vec4 pieEdges;

out vec4 result;

#if defined(BOX)
// Distance from the edge of the rounded box, below 0 inside.
float Distance(vec2 at) {
    float radius = at.y < 0.0 ? shape.x : shape.y;
    vec2 beyond = abs(at) - halfSize + radius;
    return min(max(beyond.x, beyond.y), 0.0) + length(max(beyond, 0.0)) - radius;
}

vec4 Paint() {
    float cover = clamp(0.5 - Distance(point) / shape.z, 0.0, 1.0);
    // A sharp edge covers a share of its pixel, a soft one fades like a blurred picture.
    if (shape.z > unit) cover *= cover * (3.0 - 2.0 * cover);
    cover = max(cover, extra.y);
    float line = clamp(0.5 + (Distance(point - vec2(0.0, extra.x)) + shape.w) / unit, 0.0, 1.0);
    vec4 fill = mix(topColor, bottomColor, clamp(share, 0.0, 1.0));
    return (fill * (1.0 - line * lineColor.a) + lineColor * line) * cover;
}
#elif defined(GLYPH)
vec4 Paint() {
    float distance = (texture(image, uv).r * 255.0 - 128.0) / 127.0 * extra.y;
    return mix(topColor, bottomColor, clamp(share, 0.0, 1.0)) * clamp(0.5 + (distance + extra.x) / unit, 0.0, 1.0);
}
#else
vec4 Paint() {
    // Slightly finer than the exact level: pictures are mostly shown smaller than they are.
    vec4 color = texture(image, uv, -0.5);
    color.rgb *= mix(1.0, color.a, straight);
    return mix(color * topColor, topColor * color.a, extra.x);
}
#endif

void main() {
    float cover = clamp(min(min(inside.x, inside.y), min(inside.z, inside.w)), 0.0, 1.0);
#if defined(PIE)
    float first = dot(point, pieEdges.xy), second = dot(point, pieEdges.zw);
    float pie = abs(extra.w) > 3.14159265 ? max(first, second) : min(first, second);
    if (abs(extra.w) < 6.2831) cover *= clamp(0.5 + pie / unit, 0.0, 1.0);
#endif
    result = Paint() * cover;
}
)";

}  // namespace Engine::PaintShaders
