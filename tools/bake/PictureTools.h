// What recipes do to pictures: change colours, cut, turn, lay one over another.
#pragma once

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"

namespace Bake {

using namespace Engine;

Vec3 ToLinear(Vec3 srgb);
Vec3 ToSrgb(Vec3 linear);

// A perceptual form of a colour: lightness, chroma, hue in radians.
struct Shade {
    float lightness, chroma, hue;
};
Shade ShadeOf(Vec3 srgb);
Vec3 ColourOf(const Shade& shade);

// Turns the colours near `from` into `to` and keeps their light and shadow. `reach` is the difference of hue,
// in degrees, up to which a colour takes part; 180 takes all.
struct Recolour {
    Color from;
    Color to;
    float reach = 180;
};
void Apply(const Recolour& recolour, Picture& picture);
// Lightness and strength of all colours, 1 being as they are.
void Tone(Picture& picture, float light, float vivid);
// One flat colour, cut out in the picture's shape.
void Fill(Picture& picture, const Color& colour);

// The part between two corners (shares of the picture), as large as the whole was.
Picture Crop(const Picture& picture, Vec2 from, Vec2 to);
Picture Turn(const Picture& picture, float degrees);
Picture Resize(const Picture& picture, int width, int height);

// Lays `top` over `bottom`, its middle at `at` and its width `size`, both in shares of the bottom picture.
void Place(const Picture& top, Picture& bottom, Vec2 at, float size);
void BlendPixel(uint8_t* under, Vec3 colour, float alpha);

// Makes the picture opaque: colours of the solid part run on outwards, so that no seam shows at the outline.
// Installed pictures darken towards their outline: `rim` pixels there don't count as solid.
Picture BleedColours(const Picture& picture, int rim = 3);

}  // namespace Bake
