#include "engine/ui/paint/LetterDistances.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <mutex>

namespace Engine {
namespace {

// Short enough that a stroke's end inside another stroke is told apart from the visible outline.
constexpr float SegmentLength = 2.5f;

struct Segment {
    Vec2 from;
    Vec2 to;
};

// The outline as short lines, in pixels, y up.
class Flattener {
public:
    static std::vector<Segment> Flatten(FT_Outline& outline) {
        static constexpr FT_Outline_Funcs Steps = {
            [](const FT_Vector* to, void* self) { return Get(self).MoveTo(Point(to)); },
            [](const FT_Vector* to, void* self) { return Get(self).LineTo(Point(to)); },
            [](const FT_Vector* a, const FT_Vector* to, void* self) {
                Vec2 b = Point(a), c = Point(to);
                // A quadratic curve is a cubic one with its control point shared out.
                return Get(self).CurveTo(glm::mix(Get(self).at_, b, 2.0f / 3), glm::mix(c, b, 2.0f / 3), c);
            },
            [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* self) {
                return Get(self).CurveTo(Point(a), Point(b), Point(to));
            },
            0,
            0};
        Flattener result;
        FT_Outline_Decompose(&outline, &Steps, &result);
        return std::move(result.segments_);
    }

private:
    static Flattener& Get(void* self) { return *static_cast<Flattener*>(self); }
    static Vec2 Point(const FT_Vector* point) { return Vec2(point->x, point->y) / 64.0f; }

    int MoveTo(Vec2 to) {
        at_ = to;
        return 0;
    }
    int LineTo(Vec2 to) {
        Vec2 from = at_;
        int count = 1 + static_cast<int>(glm::distance(from, to) / SegmentLength);
        for (int i = 1; i <= count; ++i)
            Add(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(count)));
        return 0;
    }
    int CurveTo(Vec2 b, Vec2 c, Vec2 to) {
        Vec2 a = at_;
        float length = glm::distance(a, b) + glm::distance(b, c) + glm::distance(c, to);
        int count = 1 + static_cast<int>(length / SegmentLength);
        for (int i = 1; i <= count; ++i) {
            float t = static_cast<float>(i) / static_cast<float>(count), s = 1 - t;
            Add(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + to * (t * t * t));
        }
        return 0;
    }
    void Add(Vec2 to) {
        segments_.push_back({at_, to});
        at_ = to;
    }

    std::vector<Segment> segments_;
    Vec2 at_{0, 0};
};

// What FreeType tells of a letter.
struct Letter {
    std::vector<Segment> outline;
    // How much of each pixel it covers, and where these pixels begin, y up.
    std::vector<uint8_t> cover;
    IVec2 size{0, 0};
    Vec2 corner{0, 0};
};

Letter ReadLetter(FT_FaceRec_* face, uint32_t glyph) {
    static std::mutex mutex;  // a face serves one thread at a time
    const std::scoped_lock lock(mutex);
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    Letter letter{.outline = Flattener::Flatten(face->glyph->outline)};
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    letter.size = {bitmap.width, bitmap.rows};
    letter.corner = {face->glyph->bitmap_left, face->glyph->bitmap_top};
    for (int y = 0; y < letter.size.y; ++y) {
        const uint8_t* row = bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch;
        letter.cover.insert(letter.cover.end(), row, row + letter.size.x);
    }
    return letter;
}

// Brings a row of squared distances nearer to a line. Plain numbers, so that the compiler takes eight at a
// time.
void ApproachRow(float* row, int first, int last, float y, Vec2 from, Vec2 along) {
    float perLength = 1 / glm::dot(along, along), wayY = y - from.y;
    for (int x = first; x <= last; ++x) {
        float wayX = static_cast<float>(x) + 0.5f - from.x;
        float share = std::min(std::max((wayX * along.x + wayY * along.y) * perLength, 0.0f), 1.0f);
        float restX = wayX - along.x * share, restY = wayY - along.y * share;
        row[x] = std::min(row[x], restX * restX + restY * restY);
    }
}

}  // namespace

void DrawLetterDistances(FT_FaceRec_* face, uint32_t glyph, int spread, IVec2 size, uint8_t* pixels) {
    const Letter letter = ReadLetter(face, glyph);

    // The letter's own pixels begin `spread` pixels from the upper left.
    auto cover = [&](int x, int y) -> int {
        x -= spread;
        y -= spread;
        const bool inside = x >= 0 && y >= 0 && x < letter.size.x && y < letter.size.y;
        return inside ? letter.cover[static_cast<size_t>(y) * letter.size.x + x] : 0;
    };
    const Vec2 origin = letter.corner + Vec2(-spread, spread);

    float reach = static_cast<float>(spread);
    std::vector<float> squares(static_cast<size_t>(size.x) * size.y, reach * reach);
    for (const Segment& segment : letter.outline) {
        Vec2 from(segment.from.x - origin.x, origin.y - segment.from.y);
        Vec2 along(segment.to.x - segment.from.x, segment.from.y - segment.to.y);
        float lengthSquared = glm::dot(along, along);
        if (lengthSquared < 1e-6f) continue;
        // Where strokes overlap, the outline runs on inside the letter: it has letter on both sides.
        Vec2 middle = from + along * 0.5f, aside = Vec2(-along.y, along.x) / std::sqrt(lengthSquared) * 1.5f;
        IVec2 left(glm::floor(middle + aside)), right(glm::floor(middle - aside));
        if (cover(left.x, left.y) > 250 && cover(right.x, right.y) > 250) continue;

        IVec2 first = glm::max(IVec2(glm::min(from, from + along) - reach), IVec2(0));
        IVec2 last = glm::min(IVec2(glm::max(from, from + along) + reach), size - 1);
        for (int y = first.y; y <= last.y; ++y) {
            ApproachRow(&squares[static_cast<size_t>(y) * size.x], first.x, last.x,
                        static_cast<float>(y) + 0.5f, from, along);
        }
    }
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            float distance = std::sqrt(squares[static_cast<size_t>(y) * size.x + x]) / reach * 127;
            if (cover(x, y) < 128) distance = -distance;
            pixels[static_cast<ptrdiff_t>(y) * size.x + x] = static_cast<uint8_t>(128.5f + distance);
        }
    }
}

}  // namespace Engine
