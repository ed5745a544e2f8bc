// A table in the game's own physics, on which a composition is tried before it becomes a level.
#pragma once

#include "engine/physics/PhysicsWorld.h"
#include "levels/Composition.h"
#include "quarrow/gameplay/level_data/TableData.h"

namespace Levels {

class TableTest {
public:
    explicit TableTest(const Features::LevelConfiguration::LevelTableDto& table);

    const Levels::Floor& Floor() const { return floor_; }

    // Lets everything fall and come to rest, and gives it the place where it ends. What was not dropped
    // hardly moves. Adds to `mistakes` what rolls away, overlaps another, hangs over the edge or never comes
    // to rest, and throws them if there are any.
    void LayDown(std::vector<Placed>& things, Bake::Mistakes& mistakes);

private:
    Engine::PhysicsWorld world_;
    Levels::Floor floor_;
    std::vector<std::unique_ptr<Engine::PhysicsBody>> scenery_;
};

}  // namespace Levels
