#include "quarrow/live_events/lava_quest/LavaLake.h"

#include "engine/base/Random.h"

namespace Features::LavaQuest {

using namespace Engine;

// ---- Places

namespace {
constexpr Vec2 PlateSize{350, 112}, TreasurePlateSize{470, 146};
constexpr float FirstPlatform = 120;  // above the lower edge
}  // namespace

LavaLake::Stone LavaLake::StoneAt(int step) const {
    if (step >= lastStep) return {{0, LastPlatform}, 0.95f, TreasurePlateSize};
    const float way = static_cast<float>(step) / static_cast<float>(lastStep);
    const float nearWay = way * (1.2f - 0.2f * way);  // stones far away stand closer together
    const float size = std::lerp(1.2f, 0.85f, way);
    return {{step % 2 ? 225 : -225, std::lerp(FirstPlatform, LastPlatform, nearWay)}, size, PlateSize * size};
}

std::vector<Vec2> LavaLake::StayPositions(int step, size_t count) const {
    Random random(static_cast<uint64_t>(step));
    const Stone stone = StoneAt(step);
    const float width = 270 * stone.size, rowDistance = 34 * stone.size;
    const Vec2 front = stone.place - Vec2(0, 12 * stone.size);
    std::vector<Vec2> places{front};
    // In a line before the treasure, which they don't hide.
    for (size_t i = 1; step == lastStep && i < count; ++i) {
        const float away = 104 * static_cast<float>((i + 1) / 2);
        places.push_back(front + Vec2(i % 2 ? -away : away, 8));
    }
    // Each row behind holds twice as many, each somewhere in its share of the width.
    for (size_t row = 1; places.size() < count; ++row) {
        const size_t inRow = std::min(size_t(1) << row, count - places.size());
        const float share = width / static_cast<float>(inRow);
        for (size_t i = 0; i < inRow; ++i) {
            const float x = (static_cast<float>(i) + random.Range(0.3f, 0.7f)) * share - width / 2;
            places.push_back(front + Vec2(x, rowDistance * static_cast<float>(row)));
        }
    }
    places.resize(count);
    return places;
}

// ---- Paint

void LavaLake::Paint(Painter& paint, const Rect& rect) {
    constexpr float Radius = 48;
    paint.Box(rect, {.fill = {Color::Rgb(0xFFC24A), Color::Rgb(0xE32F1C)}, .radius = Radius});
    const Rect sky{rect.min, Vec2(rect.size.x, Horizon)};
    paint.Box(sky,
              {.fill = {Color::Rgb(0x3B1F6B), Color::Rgb(0xF0713A)}, .radius = Radius, .radiusBelow = 0});
    // What is near is large: streaks of light, and bubbles among them.
    Random random(7);
    for (int i = 0; i < 34; ++i) {
        const float near = static_cast<float>(i) / 33, size = std::lerp(0.35f, 1.0f, near);
        const float y = std::lerp(Horizon + 24, rect.size.y - 50, near);
        const Vec2 streak = size * Vec2(random.Range(110.0f, 260.0f), 20);
        const Vec2 place(random.Range(20.0f, rect.size.x - streak.x - 20), y);
        paint.Box({rect.min + place, streak}, {.fill = Color::Rgb(0xFFE27A, 0.34f), .radius = 99});
        if (i % 3) continue;
        const float bubble = size * random.Range(16.0f, 34.0f);
        paint.Circle(
            rect.min + Vec2(random.Range(50.0f, rect.size.x - 50), y), bubble,
            {.fill = Color::Rgb(0xFFD75A, 0.45f), .line = 5, .lineColor = Color::Rgb(0xFFF3B8, 0.7f)});
    }
    paint.Box(rect, {.radius = Radius, .line = 6, .lineColor = Color::Rgb(0xA8281C)});
}

void LavaLake::PaintStone(Painter& paint, const Rect& rect, bool hasTreasure) {
    struct Colors {
        Fill top;
        Color side, edge;
    };
    static const Colors Rock{
        {Color::Rgb(0xC3A8CB), Color::Rgb(0x8C6B97)}, Color::Rgb(0x4A2C4E), Color::Rgb(0xEBDCEF)},
        Gold{{Color::Rgb(0xFFE98A), Color::Rgb(0xF6B23A)}, Color::Rgb(0xA8631A), Color::Rgb(0xFFF8D0)};
    const auto& [top, side, edge] = hasTreasure ? Gold : Rock;
    const float foot = rect.size.y * 0.3f, radius = rect.size.y * 0.42f;
    const Rect face{rect.min, rect.size - Vec2(0, foot)};
    paint.Shadow(rect, radius, {.down = 4, .blur = 34, .spread = 12, .color = Color::Rgb(0xFFF0A0, 0.9f)});
    paint.Box(rect, {.fill = {side, Color::Rgb(0x8E2A2A)}, .radius = radius});
    paint.Box(face, {.fill = top, .radius = radius, .lineColor = edge, .topLine = 5});
}

}  // namespace Features::LavaQuest
