#include "levels/Patterns.h"

#include <functional>
#include <map>
#include <set>

namespace Levels {

using Bake::Json;
using namespace Engine;

namespace {

using Slots = std::vector<Slot>;
// A line that a group follows, as a function of the way along it from 0 to 1.
using Outline = std::function<Vec2(float)>;

Vec2 Direction(float degrees) {
    return {std::sin(glm::radians(degrees)), std::cos(glm::radians(degrees))};
}
float DegreesOf(Vec2 direction) {
    return glm::degrees(std::atan2(direction.x, direction.y));
}

Slots Rows(Vec2 count, bool isStaggered, const Room& room) {
    Slots slots;
    int columns = static_cast<int>(count.x), rows = static_cast<int>(count.y);
    Vec2 step = isStaggered ? Vec2(room.diameter, room.diameter * 0.87f) : room.cell;
    for (int row = 0; row < rows; ++row) {
        int odd = isStaggered ? row % 2 : 0;
        for (int column = 0; column < columns - odd; ++column) {
            Vec2 place(static_cast<float>(column) + static_cast<float>(odd) * 0.5f -
                           static_cast<float>(columns - 1) * 0.5f,
                       static_cast<float>(rows - 1) * 0.5f - static_cast<float>(row));
            slots.push_back({.place = place * step, .row = row});
        }
    }
    return slots;
}

// As many rings round the middle as asked for, packed like coins.
Slots Disc(int rings, const Room& room) {
    Slots slots;
    float step = room.diameter;
    for (int row = -rings; row <= rings; ++row) {
        int count = 2 * rings + 1 - std::abs(row);
        for (int i = 0; i < count; ++i) {
            Vec2 place((static_cast<float>(i) - static_cast<float>(count - 1) * 0.5f) * step,
                       -static_cast<float>(row) * step * 0.866f);
            slots.push_back(
                {.place = place, .row = static_cast<int>(std::lround(glm::length(place) / step))});
        }
    }
    return slots;
}

// From the end points of straight lines.
Outline Polygon(std::vector<Vec2> corners) {
    corners.push_back(corners.front());
    float length = 0;
    for (size_t i = 1; i < corners.size(); ++i) length += glm::distance(corners[i - 1], corners[i]);
    return [corners, length](float share) {
        float left = share * length;
        for (size_t i = 1; i < corners.size(); ++i) {
            float side = glm::distance(corners[i - 1], corners[i]);
            if (left <= side) return glm::mix(corners[i - 1], corners[i], left / side);
            left -= side;
        }
        return corners.back();
    };
}

// Closed outlines, 1 wide and about as high.
const std::map<std::string_view, Outline>& Shapes() {
    static const std::map<std::string_view, Outline> shapes = [] {
        auto star = [](int points, float inner) {
            std::vector<Vec2> corners;
            for (int i = 0; i < 2 * points; ++i)
                corners.push_back(Direction(180.0f * static_cast<float>(i) / static_cast<float>(points)) *
                                  (i % 2 ? inner : 0.52f));
            return Polygon(corners);
        };
        std::vector<Vec2> moon;
        for (int i = 0; i < 48; ++i) moon.push_back(Direction(30 - 5.0f * static_cast<float>(i)) * 0.5f);
        for (int i = 0; i < 36; ++i)
            moon.push_back(Vec2(0.25f, 0) + Direction(180 + 5.0f * static_cast<float>(i)) * 0.433f);
        return std::map<std::string_view, Outline>{
            {"circle", [](float share) { return Direction(360 * share) * 0.5f; }},
            {"square", Polygon({{-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}, {-0.5f, -0.5f}})},
            {"diamond", Polygon({{0, 0.6f}, {0.5f, 0}, {0, -0.6f}, {-0.5f, 0}})},
            {"triangle", Polygon({{0, 0.5f}, {0.5f, -0.37f}, {-0.5f, -0.37f}})},
            {"star", star(5, 0.24f)},
            {"heart",
             [](float share) {
                 float t = 2 * Pi * share, sine = std::sin(t);
                 return Vec2(16 * sine * sine * sine, 13 * std::cos(t) - 5 * std::cos(2 * t) -
                                                          2 * std::cos(3 * t) - std::cos(4 * t) + 2) /
                        32.0f;
             }},
            {"flower",
             [](float share) {
                 return Direction(360 * share) * (0.4f + 0.1f * std::cos(2 * Pi * 6 * share));
             }},
            {"drop",
             [](float share) {
                 float t = 2 * Pi * share;
                 return Vec2(0.65f * std::sin(t) * std::sin(t / 2), 0.62f * std::cos(t) - 0.02f);
             }},
            {"moon", Polygon(moon)},
        };
    }();
    return shapes;
}

// Things one after another on the line, each `step` from all others, those of `taken` too; the last gap of a
// closed line is shared out.
std::vector<Vec2> Follow(const Outline& outline, float step, bool isClosed, const Slots& taken = {}) {
    constexpr int Samples = 4000;
    auto place = [&](float distance) {
        std::vector<Vec2> places;
        for (int i = 0; i < Samples + !isClosed; ++i) {
            Vec2 next = outline(static_cast<float>(i) / Samples);
            bool isFree = std::ranges::all_of(
                              places, [&](Vec2 other) { return glm::distance(next, other) >= distance; }) &&
                          std::ranges::all_of(taken, [&](const Slot& slot) {
                              return glm::distance(next, slot.place) >= step;
                          });
            if (isFree) places.push_back(next);
        }
        return places;
    };
    std::vector<Vec2> best = place(step);
    float enough = step, tooMuch = step * 1.5f;
    for (int i = 0; i < 12; ++i) {
        float middle = (enough + tooMuch) / 2;
        std::vector<Vec2> places = place(middle);
        if (places.size() < best.size()) {
            tooMuch = middle;
        } else {
            enough = middle;
            best = std::move(places);
        }
    }
    return best;
}

bool IsInside(const Outline& outline, Vec2 point) {
    bool isInside = false;
    constexpr int Sides = 120;
    Vec2 from = outline(0);
    for (int i = 1; i <= Sides; ++i) {
        Vec2 to = outline(static_cast<float>(i % Sides) / Sides);
        if ((from.y > point.y) != (to.y > point.y) &&
            point.x < from.x + (to.x - from.x) * (point.y - from.y) / (to.y - from.y)) {
            isInside = !isInside;
        }
        from = to;
    }
    return isInside;
}

// Along the outline, in so many nested ones, or all over it.
Slots Shape(const Outline& shape, float width, const Json& group, const Room& room) {
    Slots slots;
    auto scaled = [&](float size) -> Outline {
        return [&shape, size](float share) { return shape(share) * size; };
    };
    if (group.value("full", false)) {
        Outline outline = scaled(width);
        int reach = static_cast<int>(width / room.diameter) + 1;
        for (int y = reach; y >= -reach; --y) {
            for (int x = -reach; x <= reach; ++x) {
                Vec2 place((static_cast<float>(x) + (y % 2 ? 0.5f : 0)) * room.diameter,
                           static_cast<float>(y) * room.diameter * 0.87f);
                if (IsInside(outline, place)) slots.push_back({.place = place, .row = reach - y});
            }
        }
        return slots;
    }
    int nested = group.value("nested", 1);
    for (int row = 0; row < nested && width > room.diameter; ++row) {
        for (Vec2 place : Follow(scaled(width), room.diameter, true, slots))
            slots.push_back({.place = place, .turn = DegreesOf(place), .row = row});
        width -= 2.15f * room.diameter;
    }
    return slots;
}

Slots Ring(int count, const Json& group, const Room& room) {
    float sides = static_cast<float>(count);
    float least = count > 1 ? room.diameter / (2 * std::sin(Pi / sides)) : 0;
    float radius = std::max(least, group.value("radius", 0.0f));
    Slots slots;
    for (int i = 0; i < count; ++i) {
        float turn = 360 * static_cast<float>(i) / sides;
        slots.push_back({.place = Direction(turn) * radius, .turn = turn});
    }
    return slots;
}

// Part of a ring; its middle points away from the player.
Slots Arc(int count, const Json& group, const Room& room) {
    float radius = group.value("radius", 5.0f);
    float step = 2 * glm::degrees(std::asin(std::min(1.0f, room.diameter / (2 * radius))));
    if (group.contains("angle"))
        step = std::max(step, group["angle"].get<float>() / static_cast<float>(count - 1));
    Slots slots;
    for (int i = 0; i < count; ++i) {
        float turn = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * step;
        slots.push_back({.place = Direction(turn) * radius, .turn = turn});
    }
    return slots;
}

// Outwards from the middle, arm beside arm.
Slots Spiral(int count, const Room& room) {
    Slots slots;
    float perRadian = room.diameter * 1.02f / (2 * Pi), angle = 2.5f;
    for (int i = 0; i < count; ++i) {
        float turn = glm::degrees(angle);
        slots.push_back({.place = Direction(turn) * perRadian * angle, .turn = turn});
        angle += room.diameter / (perRadian * std::sqrt(1 + angle * angle));
    }
    return slots;
}

Slots Wave(int count, const Json& group, const Room& room) {
    float height = group.value("height", 2.0f), length = group.value("length", 8.0f);
    float far = room.diameter * static_cast<float>(count);
    Outline line = [&](float share) {
        float x = (share - 0.5f) * far;
        return Vec2(x, height / 2 * std::sin(2 * Pi * x / length));
    };
    Slots slots;
    for (Vec2 place : Follow(line, room.diameter, false)) {
        if (slots.size() < static_cast<size_t>(count)) slots.push_back({.place = place});
    }
    return slots;
}

Slots Picture(const std::vector<std::string>& lines, const Room& room) {
    Slots slots;
    size_t columns = 0;
    for (const std::string& line : lines) columns = std::max(columns, line.size());
    Vec2 middle = Vec2(static_cast<float>(columns) - 1, static_cast<float>(lines.size()) - 1) * 0.5f;
    for (size_t y = 0; y < lines.size(); ++y) {
        for (size_t x = 0; x < lines[y].size(); ++x) {
            if (lines[y][x] == '.' || lines[y][x] == ' ') continue;
            Vec2 place(static_cast<float>(x) - middle.x, middle.y - static_cast<float>(y));
            slots.push_back({.place = place * room.cell, .row = static_cast<int>(y), .letter = lines[y][x]});
        }
    }
    return slots;
}

// Layers that grow smaller, each over the gaps of the one below.
Slots Pyramid(int size, const Room& room) {
    Slots slots;
    for (int layer = 0; layer < size; ++layer) {
        int side = size - layer;
        for (int i = 0; i < side * side; ++i) {
            Vec2 place(static_cast<float>(i % side) - static_cast<float>(side - 1) * 0.5f,
                       static_cast<float>(i / side) - static_cast<float>(side - 1) * 0.5f);
            slots.push_back({.place = place * room.cell,
                             .height = static_cast<float>(layer) * room.thickness,
                             .row = layer});
        }
    }
    return slots;
}

// Dropped one after another over the same spot.
Slots Heap(int count, const Room& room) {
    Slots slots;
    float width = std::sqrt(static_cast<float>(count)) * 0.3f * room.diameter;
    for (int i = 0; i < count; ++i) {
        float turn = 137.5f * static_cast<float>(i);
        float out = width * std::sqrt(static_cast<float>(i % 5) / 4);
        slots.push_back({.place = Direction(turn) * out,
                         .turn = turn,
                         .height = 0.75f * room.diameter * static_cast<float>(i)});
    }
    return slots;
}

using Pattern = Slots (*)(const Json& value, const Json& group, const Room& room);
const std::map<std::string_view, Pattern> Patterns = {
    {"rows",
     [](const Json& value, const Json& group, const Room& room) {
         return Rows(Bake::PairFrom(value), group.value("staggered", false), room);
     }},
    {"line", [](const Json& value, const Json&,
                const Room& room) { return Rows({value.get<float>(), 1}, false, room); }},
    {"disc", [](const Json& value, const Json&, const Room& room) { return Disc(value, room); }},
    {"ring", [](const Json& value, const Json& group, const Room& room) { return Ring(value, group, room); }},
    {"arc", [](const Json& value, const Json& group, const Room& room) { return Arc(value, group, room); }},
    {"spiral", [](const Json& value, const Json&, const Room& room) { return Spiral(value, room); }},
    {"wave", [](const Json& value, const Json& group, const Room& room) { return Wave(value, group, room); }},
    {"picture", [](const Json& value, const Json&, const Room& room) { return Picture(value, room); }},
    {"pyramid", [](const Json& value, const Json&, const Room& room) { return Pyramid(value, room); }},
    {"heap", [](const Json& value, const Json&, const Room& room) { return Heap(value, room); }},
};

}  // namespace

bool IsPatternField(std::string_view name) {
    static const std::set<std::string_view> settings = {"staggered", "full",   "nested", "radius",
                                                        "angle",     "height", "length"};
    return Patterns.contains(name) || Shapes().contains(name) || settings.contains(name);
}

std::vector<Slot> LayOut(const Json& group, const Room& room) {
    for (const auto& [field, value] : group.items()) {
        if (auto pattern = Patterns.find(field); pattern != Patterns.end())
            return pattern->second(value, group, room);
        if (auto shape = Shapes().find(field); shape != Shapes().end())
            return Shape(shape->second, value, group, room);
    }
    return {Slot{}};
}

}  // namespace Levels
