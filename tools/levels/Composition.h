// From the groups of a description to every single thing's place.
#pragma once

#include "bake/ContentFile.h"
#include "levels/Kinds.h"

namespace Levels {

struct Placed {
    const Kind* kind;
    Engine::Vec3 position;
    Engine::Vec3 rotation{0};  // degrees
    // Falls into its place, on and beside others.
    bool isDropped = false;
};

// The table's floor.
class Floor {
public:
    explicit Floor(std::vector<Engine::Rect> parts) : parts_(std::move(parts)) {}

    const std::vector<Engine::Rect>& Parts() const { return parts_; }
    Engine::Rect Around() const;
    bool Holds(Engine::Vec2 point) const;
    // The whole circle.
    bool Holds(Engine::Vec2 middle, float radius) const;

private:
    std::vector<Engine::Rect> parts_;  // x right, y away from the player
};

// `seed` decides what chance decides; `start` is the hole's, which stays free.
std::vector<Placed> Compose(const Bake::Json& groups, const Kinds& kinds, const Floor& floor,
                            Engine::Vec2 start, std::string_view seed);

}  // namespace Levels
