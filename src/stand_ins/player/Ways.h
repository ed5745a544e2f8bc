// The ways over a table for a hole that must stay on its floor and away from bombs.
#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Features::LevelConfiguration {
class TableFloor;
}

namespace StandIns {

class Ways {
public:
    explicit Ways(const Features::LevelConfiguration::TableFloor& floor);

    // The hole as it is now, and what its middle stays so far from.
    void Update(float holeRadius, std::vector<Engine::Vec2> bombs, float danger);
    // Where the walls leave a hole that is steered to `place`.
    Engine::Vec2 KeepInside(Engine::Vec2 place) const;
    // The place nearest to `aim` where the hole gets to and takes no bomb along.
    Engine::Vec2 Reach(Engine::Vec2 aim) const;
    // Where to head for first on the way from one place to another: the goal itself, or a corner before it.
    Engine::Vec2 Next(Engine::Vec2 from, Engine::Vec2 to) const;

private:
    static constexpr float Step = 0.6f;
    static constexpr float Unreached = 1e9f;

    Engine::Vec2 PlaceOf(int cell) const {
        return corner_ +
               Step * Engine::Vec2(static_cast<float>(cell % columns_), static_cast<float>(cell / columns_));
    }
    int NearestFree(Engine::Vec2 place) const;
    template <class Visit>
    void ForNeighbours(int cell, Visit visit) const;  // the free ones, each with its distance
    // Of each cell to the goal, as far as the start; Unreached beyond.
    std::vector<float> DistancesTo(int goal, int start) const;
    bool IsFree(Engine::Vec2 place) const;
    bool IsFreeBetween(Engine::Vec2 from, Engine::Vec2 to) const;

    const Features::LevelConfiguration::TableFloor& floor_;
    float holeRadius_ = 0;
    std::vector<Engine::Vec2> bombs_;
    float danger_ = 0;
    Engine::Vec2 corner_{0};
    int columns_ = 0;
    std::vector<bool> isFloor_;  // cell by cell
    std::vector<bool> isFree_;
};

}  // namespace StandIns
