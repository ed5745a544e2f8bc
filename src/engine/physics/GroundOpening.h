// A round opening that travels in a flat ground and lets in all that fits, by collision alone.
//
// The ground itself stays whole. Things near the opening change to a layer that does not collide with the
// ground but with the opening's own rig: a plate flush with the ground, with the opening in it, that carries
// them as ground that stands still, and a wall below it that takes along what has sunk in. The owner does so:
//
//     opening.Mouth().OnEnter        wake the thing and give it the sinking layer
//     opening.Mouth().OnExit         give it its own layer back
//     opening.Collector().OnEnter    it is swallowed: switch its colliders off
//
// Collider::Of finds the scene's component behind what these events name. The opening wakes what lies in its
// mouth when it moves, and helps things in.
#pragma once

#include <memory>

#include "engine/physics/PhysicsWorld.h"

namespace Engine {

struct GroundOpeningSettings {
    // The middle of the opening, at the height of the ground's surface.
    Vec3 position{0, 0, 0};
    float radius = 1.0f;
    // The layer of things that sink, and the layer of the rig, which must collide with that one alone.
    int sinkingLayer = 0;
    int rigLayer = 0;
    // The largest extent of any thing on the ground; the plate reaches out past it.
    float largestThing = 3.2f;
};

class GroundOpening {
public:
    GroundOpening(PhysicsWorld& world, const GroundOpeningSettings& settings);
    ~GroundOpening();

    Vec3 Position() const;
    // Goes there in the next step, at most a few times its radius a second if things are to fall in.
    void MoveTo(Vec3 position);
    // Puts it there at once, as at the start.
    void SetPosition(Vec3 position);
    float Radius() const;
    // Takes effect at once; a jump to twice the size is as safe as a slow growth.
    void SetRadius(float radius);
    // How far below the ground a thing is swallowed.
    float Depth() const;

    // A cylinder as wide as the opening, from above every pile down to the collector.
    PhysicsCollider& Mouth() const;
    // Lies below the whole ground, so that a thing that drops as the opening moves off is swallowed too.
    PhysicsCollider& Collector() const;

private:
    struct Rig;
    std::unique_ptr<Rig> rig_;
};

}  // namespace Engine
