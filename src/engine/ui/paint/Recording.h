// What one element looks like, in its own coordinates: x to the right, y down, from its upper left corner. A
// Painter writes it once; a DisplayList shows it at any place, size and opacity without painting it again.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/paint/PaintImage.h"

namespace Engine {

// How a flat coordinate system lies in another: where its axes and its origin go.
struct Affine {
    Vec2 x{1, 0};
    Vec2 y{0, 1};
    Vec2 at{0, 0};

    Vec2 Apply(Vec2 p) const { return at + x * p.x + y * p.y; }
    // First `inner`, then this.
    Affine Of(const Affine& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, Apply(inner.at)};
    }
    static Affine Move(Vec2 by) { return {{1, 0}, {0, 1}, by}; }
    static Affine Scale(Vec2 by) { return {{by.x, 0}, {0, by.y}, {0, 0}}; }
    // Clockwise where y points down.
    static Affine Turn(float degrees);
    // The box around a rectangle's four corners.
    Rect BoundsOf(const Rect& rect) const;
};

// A rectangle that cuts what is drawn; its edge fades over `soft` units inwards.
struct Clip {
    Vec2 min{-1e9f, -1e9f};
    Vec2 max{1e9f, 1e9f};
    Vec2 soft{0, 0};

    static Clip To(const Rect& rect, Vec2 soft = {0, 0}) { return {rect.min, rect.Max(), soft}; }
    bool IsNone() const { return min.x <= -1e9f && min.y <= -1e9f && max.x >= 1e9f && max.y >= 1e9f; }
    // What both let through.
    Clip And(const Clip& other) const;
    Clip In(const Affine& place) const;
    bool Shows(const Rect& rect) const {
        return rect.min.x < max.x && rect.min.y < max.y && rect.Max().x > min.x && rect.Max().y > min.y;
    }
};

enum class PaintShader : uint8_t { Box, BoxPie, Picture, PicturePie, Glyph };
// Ordinary painting, and the three steps of a veil with holes: fill the frame's alpha, cut the holes into it,
// and paint through what is left.
enum class PaintBlend : uint8_t { Over, VeilFill, VeilCut, VeilPaint };

// One rectangle as the shaders read it. `form` and `detail` mean what the shader makes of them
// (PaintShaders.h).
struct PaintQuad {
    Affine place;
    Vec2 half{0, 0};
    Vec4 form{0};
    Vec4 detail{0};
    uint32_t top = 0, bottom = 0, line = 0;  // colours in bytes, red first, straight alpha
    float opacity = 1;
    Clip clip;
};

// Neighbours that can be drawn in one go.
struct PaintRun {
    PaintShader shader = PaintShader::Box;
    PaintBlend blend = PaintBlend::Over;
    std::shared_ptr<const PaintImage> image;
    uint32_t first = 0;
    uint32_t count = 0;
    Rect bounds;

    bool SameKind(const PaintRun& other) const {
        return shader == other.shader && blend == other.blend && image == other.image;
    }
};

struct Recording {
    std::vector<PaintQuad> quads;
    std::vector<PaintRun> runs;

    void Clear() {
        quads.clear();
        runs.clear();
    }
    bool IsEmpty() const { return quads.empty(); }
};

}  // namespace Engine
