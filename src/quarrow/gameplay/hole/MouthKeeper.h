// Keeps the mouth free, or the hole would carry about what doesn't go in and pass over everything else: a
// thing that got stuck with most of it in the hole goes down, and one that only lies across is left behind.
// Bombs are never helped in.
#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {
class GroundOpening;
class PhysicsCollider;
}  // namespace Engine
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class MouthKeeper final : public Engine::Component {
public:
    MouthKeeper(const Engine::GroundOpening& opening, Events::CollectItemEvent& collectItemEvent)
        : opening_(opening), collectItemEvent_(collectItemEvent) {}

    void PhysicsStep() override;

private:
    // A thing in the mouth, from look to look.
    struct Guest {
        Engine::PhysicsCollider* collider;
        Engine::Vec3 center;
        float lowest;            // that its centre has been
        int stuckLooks = 0;      // in a row in which it did not sink
        int carriedLooks = 0;    // and moved along with the hole
        float leftBehindBy = 0;  // the hole's radius at that time
    };
    Guest Look(Engine::PhysicsCollider& collider, Engine::Vec3 way) const;
    void Judge(Guest& guest) const;
    bool HasTippedIn(const Engine::PhysicsCollider& collider) const;

    static constexpr int StepsBetweenLooks = 4, LooksForStuck = 4, LooksForCarried = 3;

    const Engine::GroundOpening& opening_;
    Events::CollectItemEvent& collectItemEvent_;
    std::vector<Guest> guests_, before_;
    Engine::Vec3 position_{0};  // the hole's, at the last look
    int steps_ = 0;
};

}  // namespace Features::Level
