// A world of bodies that fall, collide and rest, moved in fixed steps. The same calls in the same order give
// the same poses, bit for bit. The scene that owns it calls, for each step of its clock:
//
//     world.Simulate(0.02f);        // move requests, gravity, collisions
//     ... world.MovedBodies() ...   // carry the new poses over to what shows them
//     world.TellTriggers();         // who entered and left triggers
//
// A step costs what is awake in it; thousands of bodies that lie still add nothing.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/physics/PhysicsLayers.h"

namespace Engine {

struct PhysicsSettings {
    // Toys on a table: heavier than life, so that they drop briskly.
    Vec3 gravity{0, -30, 0};
    // The fastest that a collision alone throws a body upwards. What a caller sets stays as it is.
    float maxThrowSpeed = 2.0f;
    // A body slower than this for so long comes to rest.
    float restSpeed = 0.2f;
    float restTime = 0.4f;
};

struct RayHit {
    PhysicsCollider* collider = nullptr;
    Vec3 point{0, 0, 0};
    Vec3 normal{0, 1, 0};
    float distance = 0;
};

// What a query looks at: layers, one bit each, and triggers on request.
struct QueryFilter {
    uint32_t layers = PhysicsLayers::All;
    bool findTriggers = false;
};

class PhysicsWorld {
public:
    explicit PhysicsWorld(PhysicsLayers layers = {}, const PhysicsSettings& settings = {});
    ~PhysicsWorld();
    PhysicsWorld(const PhysicsWorld&) = delete;
    PhysicsWorld& operator=(const PhysicsWorld&) = delete;

    const PhysicsLayers& Layers() const;
    const PhysicsSettings& Settings() const;
    void SetGravity(Vec3 gravity);

    // Raised at the start of each step with its length, before move requests are carried out.
    Event<float> OnStep;
    void Simulate(float seconds);
    void TellTriggers();

    // The bodies that moved in the last step or the one before, so that a drawn pose between steps arrives.
    std::span<PhysicsBody* const> MovedBodies() const;
    int AwakeCount() const;

    // The nearest enabled collider along the ray. `direction` has any length.
    std::optional<RayHit> RayCast(Vec3 from, Vec3 direction, float maxDistance,
                                  const QueryFilter& filter = {}) const;
    // Every enabled collider that touches the shape, oldest first; `found` is emptied before.
    void FindTouching(const PhysicsShape& shape, Vec3 position, const Quat& rotation,
                      const QueryFilter& filter, std::vector<PhysicsCollider*>& found) const;

private:
    friend class PhysicsBody;
    std::shared_ptr<PhysicsCore> core_;
};

}  // namespace Engine
