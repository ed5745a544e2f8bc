// What a level designer has to know of a kind of thing: how much room it takes and when the hole can eat it.
#pragma once

#include <map>

#include "engine/assets/ModelLibrary.h"
#include "engine/physics/PhysicsShape.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"

namespace Levels {

using Features::Level::CollectableType;

struct Kind {
    CollectableType type{};
    Engine::PhysicsShape shape;  // 1 long
    float scale = 1;             // its length on the table
    Engine::Vec3 extent{1};      // on the table
    float diameter = 1;          // of the circle on the table that it never leaves, however it is turned
    int size = 1;                // of the hole, from which it fits
    int experience = 0;

    std::string Name() const { return Engine::EnumName(type); }
};

class Kinds {
public:
    // `collectablesTable` is the text of CollectablesConfig.
    Kinds(const Engine::ModelLibrary& models, std::string_view collectablesTable);

    const Kind& Get(const std::string& name) const;
    const Kind& Get(CollectableType type) const { return kinds_.at(type); }

private:
    std::map<CollectableType, Kind> kinds_;
};

}  // namespace Levels
