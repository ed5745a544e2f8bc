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

}  // namespace

TableFloor::TableFloor(std::vector<Rect> areas) : areas_(std::move(areas)) {
    std::vector<Vec2> outsides;  // of the inner corners
    for (const Rect& area : areas_) {
        for (Vec2 corner :
             {area.min, area.Max(), Vec2(area.min.x, area.Max().y), Vec2(area.Max().x, area.min.y)}) {
            int around = 0;
            Vec2 outside(0);
            for (Vec2 side : {Vec2(1, 1), Vec2(1, -1), Vec2(-1, -1), Vec2(-1, 1)}) {
                bool isFloor = Contains(corner + side * (3 * Touch));
                around += isFloor;
                if (!isFloor) outside = side;
            }
            if (around != 3) continue;
            // Two that look away from each other are the posts of a door between fields that lie askew.
            for (size_t i = 0; i < innerCorners_.size(); ++i) {
                const Vec2 way = innerCorners_[i] - corner;
                if (outsides[i] == -outside && Contains(corner + way / 2.0f))
                    narrowest_ = std::min(narrowest_, glm::length(way) / 2);
            }
            innerCorners_.push_back(corner);
            outsides.push_back(outside);
            for (int axis : {0, 1}) {
                Vec2 past = corner + outside * (3 * Touch);
                past[axis] = corner[axis] - outside[axis] * (3 * Touch);
                float end = EdgeFrom(past, axis, outside[axis] < 0);
                narrowest_ = std::min(narrowest_, std::abs(end - corner[axis]) / 2);
            }
        }
    }
}

bool TableFloor::Contains(Vec2 point) const {
    return std::ranges::any_of(areas_, [&](const Rect& area) { return Holds(area, point); });
}

float TableFloor::EdgeFrom(Vec2 point, int axis, bool isForward) const {
    for (float last = point[axis];; last = point[axis]) {
        for (const Rect& area : areas_) {
            if (!Holds(area, point)) continue;
            point[axis] =
                isForward ? std::max(point[axis], area.Max()[axis]) : std::min(point[axis], area.min[axis]);
        }
        if (point[axis] == last) return last;
    }
}

void TableFloor::KeepFromWalls(Vec2& center, int axis, float radius) const {
    int other = 1 - axis;
    float besides = std::min(center[other] - EdgeFrom(center, other, false),
                             EdgeFrom(center, other, true) - center[other]);
    float share = std::clamp((besides / radius - CornerReach) / (1.6f - CornerReach), 0.0f, 1.0f);
    float room = radius * glm::mix(CornerReach, 1.0f, share * share * (3 - 2 * share));
    float from = EdgeFrom(center, axis, false), to = EdgeFrom(center, axis, true);
    room = std::min(room, (to - from) / 2);
    center[axis] = std::clamp(center[axis], from + room, to - room);
}

Vec2 TableFloor::KeepInside(Vec2 center, float radius) const {
    if (areas_.empty()) return center;
    radius = std::min(radius, narrowest_);
    if (!Contains(center)) {
        auto inside = [&](const Rect& area) { return glm::clamp(center, area.min, area.Max()); };
        auto distance = [&](const Rect& area) { return glm::distance(inside(area), center); };
        center = inside(*std::ranges::min_element(areas_, {}, distance));
    }
    for (int pass = 0; pass < 2; ++pass) {
        for (Vec2 corner : innerCorners_) {
            Vec2 way = center - corner;
            float distance = glm::length(way);
            if (distance < radius && distance > Touch) center = corner + way * (radius / distance);
        }
        KeepFromWalls(center, 0, radius);
        KeepFromWalls(center, 1, radius);
    }
    return center;
}

}  // namespace Features::LevelConfiguration
