#include "quarrow/gameplay/table/TableFloor.h"

namespace Features::LevelConfiguration {

using namespace Engine;

namespace {

constexpr float Touch = 0.01f;
// In a corner, as a share of its radius, the hole's middle comes this close to both edges: its rim then just
// passes over the corner itself.
constexpr float CornerReach = 0.7f;

bool Holds(const Rect& area, Vec2 point) {
    return glm::all(glm::greaterThanEqual(point, area.min - Touch)) &&
           glm::all(glm::lessThanEqual(point, area.Max() + Touch));
}

// How near to an edge the hole may be that is so far from the corner at its end.
float RoomBeside(float corner, float radius) {
    const float share = std::clamp((corner / radius - CornerReach) / (1.6f - CornerReach), 0.0f, 1.0f);
    return radius * glm::mix(CornerReach, 1.0f, share * share * (3 - 2 * share));
}

}  // namespace

TableFloor::TableFloor(std::vector<Rect> areas) : areas_(std::move(areas)) {
    FindWalls();
    FindNarrowest();
}

bool TableFloor::Contains(Vec2 point) const {
    return std::ranges::any_of(areas_, [&](const Rect& area) { return Holds(area, point); });
}

void TableFloor::FindWalls() {
    // Between the lines on which the areas' sides lie, all is floor or nothing is.
    std::vector<float> lines[2];
    for (int axis : {0, 1}) {
        for (const Rect& area : areas_) {
            lines[axis].push_back(area.min[axis]);
            lines[axis].push_back(area.Max()[axis]);
        }
        std::ranges::sort(lines[axis]);
        const auto same =
            std::ranges::unique(lines[axis], [](float a, float b) { return b - a < 3 * Touch; });
        lines[axis].erase(same.begin(), same.end());
    }
    for (int along : {0, 1}) {
        const int across = 1 - along;
        for (const float line : lines[across]) {
            for (const float side : {-1.0f, 1.0f}) {
                auto isFloor = [&](size_t piece, float beside) {
                    if (piece == 0 || piece >= lines[along].size()) return false;
                    Vec2 place;
                    place[along] = (lines[along][piece - 1] + lines[along][piece]) / 2;
                    place[across] = line + beside * 1.5f * Touch;
                    return Contains(place);
                };
                auto isWall = [&](size_t piece) { return isFloor(piece, side) && !isFloor(piece, -side); };
                for (size_t piece = 1; piece < lines[along].size(); ++piece) {
                    if (!isWall(piece)) continue;
                    Wall wall{};
                    wall.inwards[across] = side;
                    wall.from[across] = wall.to[across] = line;
                    wall.from[along] = lines[along][piece - 1];
                    wall.turnsInAtStart = isFloor(piece - 1, side);
                    while (isWall(piece + 1)) ++piece;
                    wall.to[along] = lines[along][piece];
                    wall.turnsInAtEnd = isFloor(piece + 1, side);
                    walls_.push_back(wall);
                    // Two walls meet there, and one of them tells.
                    if (along == 0 && wall.turnsInAtStart) innerCorners_.push_back(wall.from);
                    if (along == 0 && wall.turnsInAtEnd) innerCorners_.push_back(wall.to);
                }
            }
        }
    }
}

// A way between two places of the edge is narrow if these two, and nothing nearer, keep a hole that is a little too
// wide off its middle: such a hole may have grown behind it, and must get back.
void TableFloor::FindNarrowest() {
    auto tryBetween = [&](Vec2 a, Vec2 b) {
        const float half = glm::distance(a, b) / 2;
        const Vec2 middle = (a + b) / 2.0f;
        if (half > Touch && half < narrowest_ && Contains(middle) &&
            PushOff(middle, 1.05f * half).distance > half - Touch)
            narrowest_ = half;
    };
    for (size_t i = 0; i < innerCorners_.size(); ++i) {
        for (size_t j = 0; j < i; ++j) tryBetween(innerCorners_[i], innerCorners_[j]);
        for (const Wall& wall : walls_)
            tryBetween(innerCorners_[i], glm::clamp(innerCorners_[i], wall.from, wall.to));
    }
    for (const Wall& wall : walls_) {
        const Vec2 middle = (wall.from + wall.to) / 2.0f;
        for (const Wall& other : walls_) tryBetween(middle, glm::clamp(middle, other.from, other.to));
    }
}

TableFloor::Push TableFloor::PushOff(Vec2 center, float radius) const {
    Push push;
    auto keep = [&](float distance, float room, Vec2 away) {
        if (distance < room - 0.001f && distance < push.distance) push = {distance, away * (room - distance)};
    };
    for (const Wall& wall : walls_) {
        const float distance = glm::dot(center - wall.from, wall.inwards);
        const Vec2 way = glm::abs(wall.to - wall.from);
        const int along = way.x > way.y ? 0 : 1;
        const float start = center[along] - wall.from[along], end = wall.to[along] - center[along];
        if (std::min({distance, start, end}) < -2 * Touch) continue;
        const float corner = std::min(wall.turnsInAtStart ? 1e9f : start, wall.turnsInAtEnd ? 1e9f : end);
        keep(distance, RoomBeside(corner, radius), wall.inwards);
    }
    for (Vec2 corner : innerCorners_) {
        const float distance = glm::distance(center, corner);
        if (distance > Touch) keep(distance, radius, (center - corner) / distance);
    }
    return push;
}

Vec2 TableFloor::KeepInside(Vec2 center, float radius) const {
    if (areas_.empty()) return center;
    radius = std::min(radius, narrowest_);
    if (!Contains(center)) {
        auto inside = [&](const Rect& area) { return glm::clamp(center, area.min, area.Max()); };
        auto distance = [&](const Rect& area) { return glm::distance(inside(area), center); };
        center = inside(*std::ranges::min_element(areas_, {}, distance));
    }
    // Always away from what is nearest, and by little: that leads out of every niche, whereas a long way
    // might end behind a corner.
    constexpr int MostPushes = 100;
    constexpr float Longest = 0.2f;
    for (int i = 0; i < MostPushes; ++i) {
        const Push push = PushOff(center, radius);
        const float length = glm::length(push.way);
        if (length == 0) break;
        center += push.way * std::min(1.0f, Longest / length);
    }
    return center;
}

}  // namespace Features::LevelConfiguration
