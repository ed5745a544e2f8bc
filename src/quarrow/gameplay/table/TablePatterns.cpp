/*
 * Paints a square picture for a table skin from code alone: each skin is a function that gives the
 * colour at a place, with x and y running from 0 to 1 across the picture. The template Paint asks
 * that function at the middle of each pixel, lays small stamps over the answer and writes the
 * bytes. Noise, Offset and the stamp loop wrap at the edges, and waves, planks and tiles fit a
 * whole number of times, so the picture can be repeated. PaintTablePattern is the way in and keeps
 * the latest picture.
 */
#include "quarrow/gameplay/table/TablePatterns.h"

#include "engine/base/ForEach.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"

namespace Features::LevelConfiguration {

using namespace Engine;
using Features::Level::LevelTableSkin;

namespace {

constexpr int Size = 512;

// An eased step: 0 up to `from`, 1 from `to` on, and level at both ends. Halfway it gives 0.25 *
// (3 - 1) = 0.5. The two limits must differ, since their distance is the divisor.
float Smooth(float from, float to, float value) {
    float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// Soft hills between 0 and 1 that repeat after `cells` both ways.
class Noise {
public:
    Noise(uint64_t seed, int cellsX, int cellsY) : cells_(cellsX, cellsY), heights_(cellsX * cellsY) {
        Random random(seed);
        for (float& height : heights_) height = random.Value();
    }
    // One unit of `place` spans the whole grid, so a place beyond 1 meets the same heights again.
    // Easing `inside` makes the slope zero at the grid points, which keeps the grid from showing
    // as creases.
    float At(Vec2 place) const {
        Vec2 grid = place * Vec2(cells_);
        IVec2 cell = glm::floor(grid);
        Vec2 inside = grid - Vec2(cell);
        inside = inside * inside * (3.0f - 2.0f * inside);
        return glm::mix(glm::mix(Height(cell), Height(cell + IVec2(1, 0)), inside.x),
                        glm::mix(Height(cell + IVec2(0, 1)), Height(cell + IVec2(1, 1)), inside.x), inside.y);
    }

private:
    // % keeps the sign of a negative number, hence the second remainder: with 4 cells, -1 % 4 is
    // -1, and (-1 + 4) % 4 is 3, the last cell.
    float Height(IVec2 cell) const {
        return heights_[((cell.y % cells_.y + cells_.y) % cells_.y) * cells_.x +
                        (cell.x % cells_.x + cells_.x) % cells_.x];
    }
    IVec2 cells_;
    std::vector<float> heights_;
};

// The shorter way between two places in a pattern, across its edges too.
Vec2 Offset(Vec2 from, Vec2 to) {
    // From x = 0.9 to 0.1 the plain offset is -0.8; that is below -0.5, so 1 is added and 0.2
    // remains. One unit is corrected at most, so both places must come from the same copy of the
    // pattern.
    const Vec2 offset = to - from;
    return offset - Vec2(glm::greaterThan(offset, Vec2(0.5f))) + Vec2(glm::lessThan(offset, Vec2(-0.5f)));
}

// Two colours in turn, each tile a little lighter inside.
Color Tiles(Vec2 place, int across, Color dark, Color light) {
    Vec2 cell = place * static_cast<float>(across);
    Vec2 inside = cell - glm::floor(cell) - 0.5f;
    // `across` must be even, or the first and last tiles would share a colour where the pattern
    // meets itself.
    bool isLight = (static_cast<int>(cell.x) + static_cast<int>(cell.y)) % 2 == 0;
    float edge = std::max(std::abs(inside.x), std::abs(inside.y)) * 2;
    Color color = isLight ? light : dark;
    return Lerp(color, Lerp(color, Color::Rgb(0xFFFFFF), 0.08f), 1 - Smooth(0.75f, 1.0f, edge));
}

// Little things that are painted on a pattern: each only where it lies.
struct Stamp {
    Vec2 place;
    float radius;
    // Called for the whole square round the circle, corners included, so it must return `under`
    // unchanged beyond the radius.
    std::function<Color(Color under, Vec2 from)> paint;  // `from`: its middle
};

template <class ColorAt>
std::shared_ptr<const Picture> Paint(ColorAt colorAt, const std::vector<Stamp>& stamps = {}) {
    auto picture = std::make_shared<Picture>(Size, Size);
    const auto size = static_cast<float>(Size);
    // Each call fills and writes one row only, so the order of rows does not matter. Within a row
    // the order does: stamps need the background beneath them, and later stamps cover earlier
    // ones.
    ForEach(Size, [&](size_t index) {
        const auto row = static_cast<int>(index);
        std::array<Color, Size> colors;
        for (int x = 0; x < Size; ++x) colors[x] = colorAt((Vec2(x, row) + 0.5f) / size);
        for (const Stamp& stamp : stamps) {
            const IVec2 first = glm::floor((stamp.place - stamp.radius) * size),
                        last = glm::ceil((stamp.place + stamp.radius) * size);
            // A stamp at y = 0.99 with radius 1/90 reaches down to pixel row 513, so picture row 1
            // finds it as row + Size. Columns wrap through the remainder below.
            for (int y : {row - Size, row, row + Size}) {  // what leaves one edge comes in at the other
                if (y < first.y || y > last.y) continue;
                for (int x = first.x; x <= last.x; ++x) {
                    Color& color = colors[(x + Size) % Size];
                    color = stamp.paint(color, (Vec2(x, y) + 0.5f) / size - stamp.place);
                }
            }
        }
        uint8_t* pixel = picture->At(0, row);
        for (const Color& color : colors) {
            // The clamp must come before the cast, as a byte cannot hold values outside 0 to 255;
            // the added 0.5 rounds to the nearest.
            for (float channel : {color.r, color.g, color.b, 1.0f})
                *pixel++ = static_cast<uint8_t>(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f);
        }
    });
    return picture;
}

std::shared_ptr<const Picture> Wood() {
    const Noise grain(3, 4, 64), knots(5, 3, 6), tone(7, 1, 4);
    return Paint([&](Vec2 place) {
        // Four planks that lie across, each cut somewhere.
        float row = place.y * 4;
        auto plank = static_cast<int>(row);
        // The shift staggers the cuts, which lie where the fraction of x is 0.5: at place.x = 0.5
        // on plank 0, at 0.13 on plank 1. x may pass 1 because the noise wraps.
        float x = place.x + 0.37f * static_cast<float>(plank);
        float gap = std::min(row - std::floor(row), std::ceil(row) - row) / 4;
        float cut = std::abs(x - std::floor(x) - 0.5f);
        // Both distances are in pattern units, which is why `gap` was divided by 4. The line fades
        // out 0.006 away, about 3 pixels.
        float line = 1 - Smooth(0.0f, 0.006f, std::min(gap, cut));
        float wave = place.y + 0.02f * knots.At({x, place.y});
        // `tone` is read at the plank's middle, not at `place`, so it gives one value for the
        // whole plank.
        float shade = 0.55f * grain.At({x, wave}) + 0.45f * tone.At({0.5f, (plank + 0.5f) / 4});
        Color wood = Lerp(Color::Rgb(0xE3AE74), Color::Rgb(0xF2C690), shade);
        return Lerp(wood, Color::Rgb(0xB77F4A), 0.75f * line);
    });
}

std::shared_ptr<const Picture> Grass() {
    const Noise blades(11, 48, 96), patches(13, 5, 5);
    Random random(17);
    constexpr float DaisyRadius = 1 / 90.0f;
    auto daisy = [](Color lawn, Vec2 from) {
        float distance = glm::length(from) / DaisyRadius;
        // The cosine makes five petals whose rim swings between 0.44 and 1 radius, so the flower
        // never leaves its stamp. The yellow middle goes on last to cover the white.
        float petals = 0.72f + 0.28f * std::cos(std::atan2(from.y, from.x) * 5);
        lawn = Lerp(lawn, Color::Rgb(0xFFFFFF), 1 - Smooth(petals - 0.1f, petals, distance));
        return Lerp(lawn, Color::Rgb(0xFFD23A), 1 - Smooth(0.22f, 0.32f, distance));
    };
    std::vector<Stamp> daisies;
    for (int i = 0; i < 9; ++i) {
        const float x = random.Value();
        daisies.push_back({{x, random.Value()}, DaisyRadius, daisy});
    }
    auto lawn = [&](Vec2 place) {
        Color color = Tiles(place, 4, Color::Rgb(0x8ACB5E), Color::Rgb(0x9AD76C));
        color = Lerp(color, Color::Rgb(0x7CBF52), 0.16f * Smooth(0.4f, 0.9f, blades.At(place)));
        return Lerp(color, Color::Rgb(0xB6E685), 0.25f * patches.At(place));
    };
    return Paint(lawn, daisies);
}

std::shared_ptr<const Picture> Sand() {
    const Noise dunes(19, 3, 3), grains(23, 160, 160);
    return Paint([&](Vec2 place) {
        // Nine whole waves fit the height and the inner sine runs once across the width, so the
        // ridges meet at the edges.
        float wave =
            std::sin(2 * Pi * (place.y * 9 + 0.5f * std::sin(2 * Pi * place.x) + 0.9f * dunes.At(place)));
        Color sand = Lerp(Color::Rgb(0xF0D49A), Color::Rgb(0xF9E3B4), 0.5f + 0.5f * wave);
        return Lerp(sand, Color::Rgb(0xE2BF80), 0.3f * Smooth(0.72f, 0.95f, grains.At(place)));
    });
}

std::shared_ptr<const Picture> Ice() {
    const Noise depth(29, 4, 4);
    Random random(31);
    std::vector<Vec2> floes;
    for (int i = 0; i < 14; ++i) floes.emplace_back(random.Value(), random.Value());
    return Paint([&](Vec2 place) {
        // Cracks run where two floes are equally near.
        float nearest = 9, second = 9;
        for (Vec2 floe : floes) {
            float distance = glm::length(Offset(floe, place));
            // `second` must be updated first, as it needs the old `nearest`: with 0.2 and 0.5 so
            // far, a distance of 0.1 moves 0.2 into `second` and then becomes `nearest`.
            second = std::min(second, std::max(nearest, distance));
            nearest = std::min(nearest, distance);
        }
        Color ice = Lerp(Color::Rgb(0xA9DDF3), Color::Rgb(0xC9EDFA), depth.At(place));
        return Lerp(ice, Color::Rgb(0xF4FDFF), 0.8f * (1 - Smooth(0.003f, 0.012f, second - nearest)));
    });
}

std::shared_ptr<const Picture> Confetti() {
    const Color colors[] = {Color::Rgb(0xFFB3CF), Color::Rgb(0xFFDF8A), Color::Rgb(0xA9E8C0),
                            Color::Rgb(0xA8DCFF), Color::Rgb(0xD0B8FF)};
    Random random(37);
    std::vector<Stamp> dots;
    // The limit on tries ends the search even if no more dots fit, so there may be fewer than 46.
    // A rejected dot uses up no colour, since the colour follows the number of accepted ones.
    for (int tries = 0; tries < 400 && dots.size() < 46; ++tries) {
        Stamp dot{{random.Value(), random.Value()}, random.Range(0.012f, 0.026f), {}};
        dot.paint = [radius = dot.radius, color = colors[dots.size() % std::size(colors)]](Color cloth,
                                                                                           Vec2 from) {
            return Lerp(cloth, color, 1 - Smooth(radius - 0.003f, radius, glm::length(from)));
        };
        // Middles stay over 0.09 apart, across the edges too, while two of the largest radii make
        // 0.052, so dots cannot touch.
        bool isFree = std::ranges::all_of(
            dots, [&](const Stamp& other) { return glm::length(Offset(other.place, dot.place)) > 0.09f; });
        if (isFree) dots.push_back(dot);
    }
    return Paint([](Vec2 place) { return Tiles(place, 2, Color::Rgb(0xF3EAFB), Color::Rgb(0xFAF3FF)); },
                 dots);
}

// For a skin value the compiler prefers this overload to the template above; the default case
// passes a lambda and so reaches the template.
std::shared_ptr<const Picture> Paint(LevelTableSkin skin) {
    switch (skin) {
        case LevelTableSkin::Wood:
            return Wood();
        case LevelTableSkin::Grass:
            return Grass();
        case LevelTableSkin::Sand:
            return Sand();
        case LevelTableSkin::Ice:
            return Ice();
        case LevelTableSkin::Confetti:
            return Confetti();
        default:
            return Paint(
                [](Vec2 place) { return Tiles(place, 4, Color::Rgb(0x85CCED), Color::Rgb(0x91D6F4)); });
    }
}

}  // namespace

std::shared_ptr<const Picture> PaintTablePattern(LevelTableSkin skin) {
    // The menu's table looks like the one of the level after it.
    static std::pair<LevelTableSkin, std::shared_ptr<const Picture>> last;
    // Only one picture is kept: asking for skins A, B, A paints three times. The null check makes
    // the first call paint even if `last.first` happens to equal `skin`. A replaced picture lives
    // on while a caller still holds it.
    if (!last.second || last.first != skin) last = {skin, Paint(skin)};
    return last.second;
}

}  // namespace Features::LevelConfiguration
