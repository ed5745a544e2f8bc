// The layers that physics bodies lie on, by name, and which of them collide. Made once at start and handed to
// every PhysicsWorld; a scene object keeps a layer's number. Layer 0 is "Default"; at first all collide.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class PhysicsLayers {
public:
    static constexpr int Max = 32;
    static constexpr uint32_t All = 0xFFFFFFFFu;

    PhysicsLayers();

    // Adds a layer, or finds the one of that name. Throws std::length_error when all 32 are taken.
    int Add(std::string_view name);
    // The layer's number, or -1.
    int Find(std::string_view name) const;
    const std::string& Name(int layer) const { return names_.at(layer); }

    void SetCollide(int a, int b, bool collide);
    // The layers that `layer` collides with, one bit each.
    uint32_t Mask(int layer) const { return masks_[layer]; }

private:
    std::vector<std::string> names_;
    std::array<uint32_t, Max> masks_;
};

}  // namespace Engine
