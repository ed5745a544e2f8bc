// The ways over a table for somebody who must stay on its floor and out of some circles.
#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Features::LevelConfiguration {
class LevelTableView;
}

namespace Robot {

class Ways {
public:
    explicit Ways(const Features::LevelConfiguration::LevelTableView& table);

    // Replaces the circles.
    void KeepOut(std::vector<Engine::Vec2> middles, float radius);
    const std::vector<Engine::Vec2>& Middles() const { return middles_; }
    float Radius() const { return radius_; }

    // Where to head for first on the way from one place to another: the goal itself, or a corner before it.
    Engine::Vec2 Next(Engine::Vec2 from, Engine::Vec2 to) const;

private:
    static constexpr float Step = 0.8f;

    Engine::Vec2 PlaceOf(int cell) const {
        return corner_ +
               Step * Engine::Vec2(static_cast<float>(cell % columns_), static_cast<float>(cell / columns_));
    }
    int NearestFree(Engine::Vec2 place) const;
    bool IsFree(Engine::Vec2 place) const;
    bool IsFreeBetween(Engine::Vec2 from, Engine::Vec2 to) const;

    Engine::Vec2 corner_{0};
    int columns_ = 0;
    std::vector<bool> isFloor_;  // cell by cell
    std::vector<bool> isFree_;
    std::vector<Engine::Vec2> middles_;
    float radius_ = 0;
};

}  // namespace Robot
