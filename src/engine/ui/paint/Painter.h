// Paints boxes, pictures and text into a Recording. What comes later lies on top. Everything stays sharp at
// every size, because the shaders work out each edge at the pixel.
//
//     Painter paint(recording);
//     paint.Shadow(card, 40, {.down = 5, .blur = 12, .color = Color::Rgb(0x1B1F5C, 0.24f)});
//     paint.Box(card, {.fill = {cream, honey}, .radius = 40, .line = 4, .lineColor = sand});
//     paint.Text(*font.Layout("Play", {.size = 92}), card, {.outline = ink, .outlineWidth = 8, .drop = 6});
#pragma once

#include <optional>

#include "engine/ui/paint/Recording.h"

namespace Engine {

class TextLayout;

// One colour, or two with a vertical gradient between them.
struct Fill {
    Color top;
    Color bottom;

    constexpr Fill() : top{0, 0, 0, 0}, bottom(top) {}
    constexpr Fill(Color color) : top(color), bottom(color) {}
    constexpr Fill(Color top, Color bottom) : top(top), bottom(bottom) {}
    constexpr Fill Turned() const { return {bottom, top}; }
    constexpr bool operator==(const Fill&) const = default;
};

struct BoxLook {
    Fill fill = {};
    // Rounds all corners; at most half the shorter side is used, so a large number makes round ends.
    float radius = 0;
    // Rounds the lower corners otherwise than the upper ones.
    std::optional<float> radiusBelow = {};
    // A line just inside the edge, over the fill.
    float line = 0;
    Color lineColor = {};
    // A line only inside the top, this thick: the part that the same box, moved down, would leave free.
    float topLine = 0;
    // Width over which the edge fades.
    float soft = 0;
};

struct ShadowLook {
    float down = 0;
    float blur = 0;
    // Larger than the thing on every side.
    float spread = 0;
    Color color = {};
};

enum class FillFrom : uint8_t { Left, Right, Top, Bottom };

struct PictureLook {
    Color tint = {};
    // The picture's shape in the tint's colour alone: for cast shadows and white signs.
    bool shapeOnly = false;
};

enum class AlignX : uint8_t { Left, Center, Right };
enum class AlignY : uint8_t { Top, Middle, Bottom };

struct TextLook {
    Fill fill = Color{};
    Color outline = {};
    float outlineWidth = 0;
    // The outline once more, this much lower.
    float drop = 0;
    AlignX alignX = AlignX::Center;
    AlignY alignY = AlignY::Middle;  // of the capitals
    // For texts that appear letter by letter.
    int visibleCharacters = INT32_MAX;
};

class Painter {
public:
    // Begins the recording anew.
    explicit Painter(Recording& recording);

    // What follows is moved, turned, scaled, clipped and faded, until the scope ends.
    class Scope {
    public:
        explicit Scope(Painter& painter);
        ~Scope();
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        Painter& painter_;
        Affine place_;
        Clip clip_;
        float opacity_;
    };
    void Move(Vec2 by) { place_ = place_.Of(Affine::Move(by)); }
    void Turn(float degrees, Vec2 around);
    void Scale(Vec2 by, Vec2 around);
    void CutTo(const Rect& rect, Vec2 soft = {0, 0}) { clip_ = clip_.And(Clip::To(rect, soft).In(place_)); }
    void Fade(float opacity) { opacity_ *= opacity; }

    void Box(const Rect& rect, const BoxLook& look);
    void Circle(Vec2 center, float radius, BoxLook look);
    // A rectangle with exact edges, which leaves no seam beside its neighbours.
    void Area(const Rect& rect, const Fill& fill);
    void Shadow(const Rect& rect, float radius, const ShadowLook& look);
    // A share of a box or ring, clockwise from the top when `sweep` is above 0; degrees.
    void Pie(const Rect& rect, const BoxLook& look, float start, float sweep);

    void Picture(const Sprite& sprite, const Rect& rect, const PictureLook& look = {});
    // Corners keep their size times `scale`, edges and middle stretch.
    void PictureSliced(const Sprite& sprite, const Rect& rect, const PictureLook& look = {}, float scale = 1);
    // Repeats the picture from the upper left corner, each copy of the sprite's size times `scale`.
    void PictureTiled(const Sprite& sprite, const Rect& rect, const PictureLook& look = {}, float scale = 1);
    // The share of a picture that a progress from 0 to 1 shows.
    void PictureFilled(const Sprite& sprite, const Rect& rect, FillFrom from, float share,
                       const PictureLook& look = {});
    void PicturePie(const Sprite& sprite, const Rect& rect, float start, float sweep,
                    const PictureLook& look = {});

    void Text(const TextLayout& text, const Rect& rect, const TextLook& look);

    // A veil over everything so far with holes in it: the shapes and pictures painted between the two calls.
    // Holes may overlap and have soft edges. A veil takes the opacity, not the clip.
    void BeginVeil(const Rect& rect, Color color);
    void EndVeil();

private:
    struct Paint {
        PaintShader shader;
        const std::shared_ptr<const PaintImage>* image = nullptr;
        float margin = 0;  // how far it reaches beyond its half size
    };
    void Add(const Paint& paint, Vec2 center, PaintQuad quad);
    void AddPicture(const Sprite& sprite, const Rect& rect, const Rect& texels, const PictureLook& look);
    PaintQuad BoxQuad(const Rect& rect, const BoxLook& look) const;

    Recording& recording_;
    Affine place_;
    Clip clip_;
    float opacity_ = 1;
    PaintBlend blend_ = PaintBlend::Over;
    Rect veil_;
    Color veilColor_;
};

}  // namespace Engine
