// The floor of a table as rectangles in x and z that may touch, and where on it there is room for the hole.
#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Features::LevelConfiguration {

class TableFloor {
public:
    TableFloor() = default;
    explicit TableFloor(std::vector<Engine::Rect> areas);

    const std::vector<Engine::Rect>& Areas() const { return areas_; }
    bool Contains(Engine::Vec2 point) const;

    // The place nearest to `center` where the hole's rim stays on the floor. Only into a corner the hole may
    // squeeze a little farther, or it could not reach what lies there; and one that has grown too wide for
    // the table's narrowest way may hang over as far as it must to get through.
    Engine::Vec2 KeepInside(Engine::Vec2 center, float radius) const;

private:
    // How far the floor goes on from a point of it, along x (0) or z (1).
    float EdgeFrom(Engine::Vec2 point, int axis, bool isForward) const;
    void KeepFromWalls(Engine::Vec2& center, int axis, float radius) const;

    std::vector<Engine::Rect> areas_;
    // Where the table's edge turns inwards.
    std::vector<Engine::Vec2> innerCorners_;
    float narrowest_ = 1000;  // half of the narrowest way past one of them
};

}  // namespace Features::LevelConfiguration
