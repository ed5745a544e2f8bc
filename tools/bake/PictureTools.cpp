#include "bake/PictureTools.h"

namespace Bake {

namespace {

uint8_t Byte(float value) {
    return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255.0f + 0.5f);
}

Vec3 ColourAt(const uint8_t* pixel) {
    return Vec3(pixel[0], pixel[1], pixel[2]) / 255.0f;
}

// Premultiplied, and clear outside.
Vec4 SamplePremultiplied(const Picture& picture, Vec2 at) {
    const int x = static_cast<int>(std::floor(at.x)), y = static_cast<int>(std::floor(at.y));
    const Vec2 part = at - Vec2(x, y);
    Vec4 sum(0);
    for (int dy = 0; dy < 2; ++dy) {
        for (int dx = 0; dx < 2; ++dx) {
            if (x + dx < 0 || y + dy < 0 || x + dx >= picture.width || y + dy >= picture.height) continue;
            const uint8_t* pixel = picture.At(x + dx, y + dy);
            const float weight = (dx ? part.x : 1 - part.x) * (dy ? part.y : 1 - part.y);
            const float alpha = static_cast<float>(pixel[3]) / 255.0f;
            sum += weight * Vec4(ColourAt(pixel) * alpha, alpha);
        }
    }
    return sum;
}

// A new picture whose pixels come from where `source` says, `samples` a side each.
template <class Source>
Picture Resample(const Picture& picture, int width, int height, int samples, Source source) {
    Picture result(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            Vec4 sum(0);
            for (int i = 0; i < samples * samples; ++i) {
                const Vec2 part = (Vec2(i % samples, i / samples) + 0.5f) / static_cast<float>(samples);
                sum += SamplePremultiplied(picture, source(Vec2(x, y) + part) - 0.5f);
            }
            sum /= static_cast<float>(samples * samples);
            const Vec3 colour = sum.w > 0 ? Vec3(sum) / sum.w : Vec3(0);
            uint8_t* pixel = result.At(x, y);
            for (int c = 0; c < 3; ++c) pixel[c] = Byte(colour[c]);
            pixel[3] = Byte(sum.w);
        }
    }
    return result;
}

// Whether each pixel shows the thing's own colour. Pictures darken towards their outline, so its last pixels
// are left out, except on parts so thin that nothing else would be left of them.
std::vector<bool> SolidPart(const Picture& picture, int rim) {
    constexpr uint8_t Opaque = 235;
    constexpr int Thin = 6;
    const int width = picture.width, height = picture.height;
    // Whether any pixel within `reach` is (not) marked: rows first, then columns.
    auto spread = [&](const std::vector<bool>& marks, int reach) {
        std::vector<bool> rows(marks.size()), all(marks.size());
        for (int i = 0; i < static_cast<int>(marks.size()); ++i) {
            const int x = i % width;
            for (int d = std::max(-reach, -x); d <= std::min(reach, width - 1 - x); ++d) {
                if (marks[i + d]) rows[i] = true;
            }
        }
        for (int i = 0; i < static_cast<int>(marks.size()); ++i) {
            const int y = i / width;
            for (int d = std::max(-reach, -y); d <= std::min(reach, height - 1 - y); ++d) {
                if (rows[i + d * width]) all[i] = true;
            }
        }
        return all;
    };
    std::vector<bool> open(picture.rgba.size() / 4);
    for (size_t i = 0; i < open.size(); ++i) open[i] = picture.rgba[i * 4 + 3] <= Opaque;
    std::vector<bool> core = spread(open, rim);
    core.flip();
    const std::vector<bool> nearCore = spread(core, Thin);
    for (size_t i = 0; i < core.size(); ++i) core[i] = core[i] || (!open[i] && !nearCore[i]);
    return core;
}

int SamplesFor(float shrink) {
    return std::clamp(static_cast<int>(std::ceil(shrink)), 1, 8);
}

}  // namespace

Vec3 ToLinear(Vec3 srgb) {
    for (int c = 0; c < 3; ++c) {
        srgb[c] = srgb[c] <= 0.04045f ? srgb[c] / 12.92f : std::pow((srgb[c] + 0.055f) / 1.055f, 2.4f);
    }
    return srgb;
}

Vec3 ToSrgb(Vec3 linear) {
    for (int c = 0; c < 3; ++c) {
        const float value = std::clamp(linear[c], 0.0f, 1.0f);
        linear[c] = value <= 0.0031308f ? value * 12.92f : 1.055f * std::pow(value, 1.0f / 2.4f) - 0.055f;
    }
    return linear;
}

// Oklab, in which equal steps look equal.
Shade ShadeOf(Vec3 srgb) {
    const Vec3 c = ToLinear(srgb);
    const float l = std::cbrt(0.4122214708f * c.r + 0.5363325363f * c.g + 0.0514459929f * c.b);
    const float m = std::cbrt(0.2119034982f * c.r + 0.6806995451f * c.g + 0.1073969566f * c.b);
    const float s = std::cbrt(0.0883024619f * c.r + 0.2817188376f * c.g + 0.6299787005f * c.b);
    const float lightness = 0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s;
    const float a = 1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s;
    const float b = 0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s;
    return {lightness, std::hypot(a, b), std::atan2(b, a)};
}

Vec3 ColourOf(const Shade& shade) {
    const float a = shade.chroma * std::cos(shade.hue), b = shade.chroma * std::sin(shade.hue);
    const float l = std::pow(shade.lightness + 0.3963377774f * a + 0.2158037573f * b, 3.0f);
    const float m = std::pow(shade.lightness - 0.1055613458f * a - 0.0638541728f * b, 3.0f);
    const float s = std::pow(shade.lightness - 0.0894841775f * a - 1.2914855480f * b, 3.0f);
    return ToSrgb({4.0767416621f * l - 3.3077115913f * m + 0.2309699292f * s,
                   -1.2684380046f * l + 2.6097574011f * m - 0.3413193965f * s,
                   -0.0041960863f * l - 0.7034186147f * m + 1.7076147010f * s});
}

void Apply(const Recolour& recolour, Picture& picture) {
    const Shade from = ShadeOf({recolour.from.r, recolour.from.g, recolour.from.b});
    const Shade to = ShadeOf({recolour.to.r, recolour.to.g, recolour.to.b});
    const float reach = recolour.reach * Pi / 180.0f;
    const float chromaScale = to.chroma / std::max(from.chroma, 0.02f);
    for (size_t i = 0; i < picture.rgba.size(); i += 4) {
        uint8_t* pixel = &picture.rgba[i];
        if (pixel[3] == 0) continue;
        const Shade old = ShadeOf(ColourAt(pixel));
        const float distance = std::abs(std::remainder(old.hue - from.hue, 2.0f * Pi));
        float weight =
            recolour.reach >= 180 ? 1.0f : std::clamp((reach - distance) / (0.35f * reach), 0.0f, 1.0f);
        // Greys have no hue of their own; they belong to a colour that is grey itself.
        if (recolour.reach < 180 && from.chroma > 0.05f)
            weight *= std::clamp(old.chroma / 0.05f - 0.4f, 0.0f, 1.0f);
        if (weight <= 0) continue;
        // Lightness moves less towards white and black, so that glints and creases stay.
        const float room = std::clamp(4.0f * old.lightness * (1.05f - old.lightness), 0.0f, 1.0f);
        const Shade changed{old.lightness + (to.lightness - from.lightness) * room, old.chroma * chromaScale,
                            to.hue + 0.6f * std::remainder(old.hue - from.hue, 2.0f * Pi)};
        const Vec3 colour = glm::mix(ColourAt(pixel), ColourOf(changed), weight);
        for (int c = 0; c < 3; ++c) pixel[c] = Byte(colour[c]);
    }
}

void Tone(Picture& picture, float light, float vivid) {
    for (size_t i = 0; i < picture.rgba.size(); i += 4) {
        uint8_t* pixel = &picture.rgba[i];
        if (pixel[3] == 0) continue;
        const Shade old = ShadeOf(ColourAt(pixel));
        const Vec3 colour = ColourOf({std::min(old.lightness * light, 1.0f), old.chroma * vivid, old.hue});
        for (int c = 0; c < 3; ++c) pixel[c] = Byte(colour[c]);
    }
}

void Fill(Picture& picture, const Color& colour) {
    for (size_t i = 0; i < picture.rgba.size(); i += 4) {
        picture.rgba[i] = Byte(colour.r);
        picture.rgba[i + 1] = Byte(colour.g);
        picture.rgba[i + 2] = Byte(colour.b);
    }
}

Picture Crop(const Picture& picture, Vec2 from, Vec2 to) {
    const Vec2 size(picture.width, picture.height);
    return Resample(picture, picture.width, picture.height, 1,
                    [&](Vec2 at) { return (from + at / size * (to - from)) * size; });
}

Picture Turn(const Picture& picture, float degrees) {
    const float turn = degrees * Pi / 180.0f;
    const Vec2 middle = 0.5f * Vec2(picture.width, picture.height);
    const Vec2 right(std::cos(turn), std::sin(turn)), down(-std::sin(turn), std::cos(turn));
    return Resample(picture, picture.width, picture.height, 2, [&](Vec2 at) {
        const Vec2 offset = at - middle;
        return middle + right * offset.x + down * offset.y;
    });
}

Picture Resize(const Picture& picture, int width, int height) {
    const Vec2 scale(static_cast<float>(picture.width) / static_cast<float>(width),
                     static_cast<float>(picture.height) / static_cast<float>(height));
    return Resample(picture, width, height, SamplesFor(std::max(scale.x, scale.y)),
                    [&](Vec2 at) { return at * scale; });
}

void Place(const Picture& top, Picture& bottom, Vec2 at, float size) {
    const Vec2 canvas(bottom.width, bottom.height);
    const float scale = static_cast<float>(top.width) / (size * canvas.x);
    const Vec2 middle = 0.5f * Vec2(top.width, top.height);
    const Picture layer = Resample(top, bottom.width, bottom.height, SamplesFor(scale),
                                   [&](Vec2 p) { return middle + (p - at * canvas) * scale; });
    for (size_t i = 0; i < layer.rgba.size(); i += 4) {
        BlendPixel(&bottom.rgba[i], ColourAt(&layer.rgba[i]), static_cast<float>(layer.rgba[i + 3]) / 255.0f);
    }
}

void BlendPixel(uint8_t* under, Vec3 colour, float alpha) {
    if (alpha <= 0) return;
    const float below = static_cast<float>(under[3]) / 255.0f * (1.0f - alpha);
    const float sum = alpha + below;
    const Vec3 blended = (colour * alpha + ColourAt(under) * below) / sum;
    for (int c = 0; c < 3; ++c) under[c] = Byte(blended[c]);
    under[3] = Byte(sum);
}

Picture BleedColours(const Picture& picture, int rim) {
    Picture result = picture;
    const std::vector<bool> solid = SolidPart(picture, rim);
    std::vector<int> front;
    std::vector<int> ring(solid.size(), -1);
    for (int i = 0; i < static_cast<int>(ring.size()); ++i) {
        if (solid[i]) {
            ring[i] = 0;
            front.push_back(i);
        }
    }
    auto forNeighbours = [&](int i, auto&& visit) {
        const int x = i % picture.width, y = i / picture.width;
        for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, picture.height - 1); ++ny) {
            for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, picture.width - 1); ++nx) {
                visit(ny * picture.width + nx);
            }
        }
    };
    for (int round = 1; !front.empty(); ++round) {
        std::vector<int> next;
        for (int i : front) {
            forNeighbours(i, [&](int n) {
                if (ring[n] >= 0) return;
                ring[n] = round;
                next.push_back(n);
            });
        }
        for (int i : next) {
            Vec3 sum(0);
            float count = 0;
            forNeighbours(i, [&](int n) {
                if (ring[n] < 0 || ring[n] >= round) return;
                sum += ColourAt(&result.rgba[static_cast<size_t>(n) * 4]);
                count += 1;
            });
            for (int c = 0; c < 3; ++c) result.rgba[static_cast<size_t>(i) * 4 + c] = Byte(sum[c] / count);
        }
        front = std::move(next);
    }
    for (size_t i = 3; i < result.rgba.size(); i += 4) result.rgba[i] = 255;
    return result;
}

}  // namespace Bake
