// The physics layers of a table full of things, and which collide with each other:
//
//                  Table   Default   NoCollabPhys   HoleRig   Border
//     Default       yes      yes         yes           -        yes      things at rest or kicked about
//     NoCollabPhys   -       yes         yes          yes       yes      things in the hole's mouth
#pragma once

#include "engine/physics/PhysicsLayers.h"

namespace Features::Level {

struct LayerConstants {
    static inline int DefaultLayer = 0;
    static inline int NoCollabPhysLayer = 0;
    static inline int TableLayer = 0;
    static inline int HoleRigLayer = 0;
    static inline int BorderLayer = 0;

    // Looks the numbers up by name, once at start.
    static void Initialize(const Engine::PhysicsLayers& layers);
    // The layers that the game's physics world is made with.
    static Engine::PhysicsLayers MakeLayers();
};

}  // namespace Features::Level
