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

    // The place near `center` where the hole's rim stays on the floor. Only into a corner the hole may squeeze
    // a little farther, or it could not reach what lies there; and one that has grown too wide for the
    // table's narrowest way may hang over as far as it must to get through.
    Engine::Vec2 KeepInside(Engine::Vec2 center, float radius) const;

private:
    // A straight piece of the table's edge.
    struct Wall {
        Engine::Vec2 from, to;
        Engine::Vec2 inwards;
        bool turnsInAtStart, turnsInAtEnd;  // with an inner corner; with an outer one otherwise
    };
    struct Push {
        float distance = 1e9f;  // from the edge now
        Engine::Vec2 way{0};    // and what is missing
    };

    void FindWalls();
    void FindNarrowest();
    // Off the nearest piece of the edge that the hole is too near to.
    Push PushOff(Engine::Vec2 center, float radius) const;

    std::vector<Engine::Rect> areas_;
    std::vector<Wall> walls_;
    std::vector<Engine::Vec2> innerCorners_;
    float narrowest_ = 1000;  // half of the narrowest way
};

}  // namespace Features::LevelConfiguration
