/*
 * Keeps the layer names in a list whose index is the layer's number, and for each number a 32-bit
 * mask of the layers it collides with.
 */
#include "engine/physics/PhysicsLayers.h"

#include <algorithm>

namespace Engine {

PhysicsLayers::PhysicsLayers() : names_{"Default"} {
    masks_.fill(All);
}

int PhysicsLayers::Add(std::string_view name) {
    if (int found = Find(name); found >= 0) return found;
    if (names_.size() == Max) {
        throw std::length_error(fmt::format("no room for physics layer '{}': all {} are taken", name, Max));
    }
    names_.emplace_back(name);
    return static_cast<int>(names_.size()) - 1;
}

int PhysicsLayers::Find(std::string_view name) const {
    auto found = std::find(names_.begin(), names_.end(), name);
    return found == names_.end() ? -1 : static_cast<int>(found - names_.begin());
}

void PhysicsLayers::SetCollide(int a, int b, bool collide) {
    // Writes both directions, so the two masks agree: SetCollide(1, 3, false) clears bit 3 in mask
    // 1 and bit 1 in mask 3.
    for (auto [layer, other] : {std::pair(a, b), std::pair(b, a)}) {
        uint32_t bit = 1u << other;
        masks_.at(layer) = collide ? masks_.at(layer) | bit : masks_.at(layer) & ~bit;
    }
}

}  // namespace Engine
