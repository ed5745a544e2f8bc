// A body in a PhysicsWorld and the colliders that give it its form. It belongs to the code that makes it and
// leaves the world when it is destroyed; the world may also go first.
//
//     PhysicsBody apple(world, {.position = {2, 0, 1}, .mass = 0.4f, .startAsleep = true});
//     apple.AddCollider({.shape = PhysicsShape::Hull(model.hull)});
//
// A dynamic body that lies untouched costs nothing: inside it is a static one until it is woken,
// something hits it, or what it lies on moves. To the caller it is dynamic all the time, and asleep. A body
// lies on one layer and has one surface. Its origin may lie anywhere; it turns about its balance point.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/base/Math.h"
#include "engine/physics/PhysicsShape.h"

namespace Engine {

class PhysicsBody;
class PhysicsWorld;
struct PhysicsCore;

enum class BodyKind : uint8_t {
    Static,     // scenery: never moves by itself; triggers don't see it
    Kinematic,  // goes where it is told, and pushes dynamic bodies out of its way
    Dynamic,    // falls, collides and can be pushed
};

struct Surface {
    float friction = 0.5f;
    // Keeps small round things from rolling off by themselves.
    float rollingFriction = 0.1f;
    float bounce = 0.0f;

    bool operator==(const Surface&) const = default;
};

struct ColliderSettings {
    PhysicsShape shape;
    // The shape's place in the body.
    Vec3 position{0, 0, 0};
    Quat rotation = NoRotation;
    Vec3 scale{1, 1, 1};
    // A trigger stops nothing; it tells who enters and leaves it.
    bool isTrigger = false;
    bool isEnabled = true;
    // For the layer above: its own object behind the collider.
    void* owner = nullptr;
};

class PhysicsCollider : public Referable {
public:
    // Only for triggers, raised after the step: a solid collider of another body, of any layer, awake or
    // asleep, began or ceased to touch this one. A collider that was switched off or destroyed meanwhile is
    // not told of, neither as entered nor as left.
    Event<PhysicsCollider&> OnEnter;
    Event<PhysicsCollider&> OnExit;

    PhysicsBody& Body() const { return body_; }
    void* Owner() const { return settings_.owner; }
    bool IsTrigger() const { return settings_.isTrigger; }
    bool IsEnabled() const { return settings_.isEnabled; }
    void SetEnabled(bool enabled);
    const PhysicsShape& Shape() const { return settings_.shape; }
    void SetShape(const PhysicsShape& shape);
    void SetPlace(Vec3 position, const Quat& rotation, Vec3 scale);

    // For a trigger: the colliders that touch it since the last step, in the order in which they were made.
    const std::vector<PhysicsCollider*>& Inside() const;

    // The box around the collider in the world.
    Bounds WorldBounds() const;
    // The collider's point nearest to `point`; `point` itself when it lies inside.
    Vec3 ClosestPoint(Vec3 point) const;

    PhysicsCollider(PhysicsBody& body, const ColliderSettings& settings);
    ~PhysicsCollider();

private:
    friend class PhysicsBody;
    friend struct PhysicsCore;
    struct Form;

    PhysicsBody& body_;
    ColliderSettings settings_;
    std::unique_ptr<Form> form_;
};

struct BodySettings {
    BodyKind kind = BodyKind::Dynamic;
    Vec3 position{0, 0, 0};
    Quat rotation = NoRotation;
    Vec3 scale{1, 1, 1};
    int layer = 0;
    Surface surface;
    float mass = 1.0f;
    float damping = 0.05f;
    float angularDamping = 0.2f;
    bool useGravity = true;
    // For things that are laid down where they lie well: they cost nothing until they are touched.
    bool startAsleep = false;
    // Whether triggers tell of it; off for parts such as the plate around an opening.
    bool isSeenByTriggers = true;
    void* owner = nullptr;
};

class PhysicsBody : public Referable {
public:
    PhysicsBody(PhysicsWorld& world, const BodySettings& settings);
    ~PhysicsBody();
    PhysicsBody(const PhysicsBody&) = delete;
    PhysicsBody& operator=(const PhysicsBody&) = delete;

    // The collider lives until it is removed or the body goes.
    PhysicsCollider& AddCollider(const ColliderSettings& settings);
    void RemoveCollider(PhysicsCollider& collider);
    // All at once, which is cheaper for bodies of many colliders.
    void ReplaceColliders(std::span<const ColliderSettings> colliders);
    const std::vector<std::unique_ptr<PhysicsCollider>>& Colliders() const { return colliders_; }
    void* Owner() const { return settings_.owner; }

    // A body that is switched off stays outside the world as it is, and comes back awake or asleep as it was.
    bool IsActive() const { return isActive_; }
    void SetActive(bool active);
    BodyKind Kind() const { return settings_.kind; }
    // A body made dynamic is awake; one made kinematic or static stands still.
    void SetKind(BodyKind kind);
    int Layer() const { return settings_.layer; }
    void SetLayer(int layer);
    void SetSurface(const Surface& surface);
    float Mass() const { return settings_.mass; }
    void SetMass(float mass);
    void SetUseGravity(bool useGravity);

    Vec3 Position() const { return position_; }
    Quat Rotation() const { return rotation_; }
    Vec3 Scale() const { return settings_.scale; }
    Vec3 CenterOfMass() const;
    // Puts the body there at once, without speed on the way. One that is asleep stays asleep.
    void SetPose(Vec3 position, const Quat& rotation);
    // Takes effect at once, for the colliders too.
    void SetScale(Vec3 scale);
    // Asks the next step to take the body there; a kinematic one pushes what it meets. The last one counts.
    void MoveTo(Vec3 position);
    void MoveTo(Vec3 position, const Quat& rotation);
    // For drawing between two steps: `share` 0 is the pose before the last step, 1 the one after it.
    Vec3 PositionBetweenSteps(float share) const { return glm::mix(previousPosition_, position_, share); }
    Quat RotationBetweenSteps(float share) const;

    // Only dynamic bodies have a speed of their own; setting it on others changes nothing.
    Vec3 Velocity() const;
    void SetVelocity(Vec3 velocity);
    void SetAngularVelocity(Vec3 radiansPerSecond);
    void ApplyImpulse(Vec3 impulse);
    void ApplyImpulse(Vec3 impulse, Vec3 worldPoint);

    bool IsAsleep() const { return !isAwake_; }
    void WakeUp();
    void Sleep();

private:
    friend class PhysicsCollider;
    friend class PhysicsWorld;
    friend struct PhysicsCore;
    struct Solid;
    // Fits the shapes and the balance point after a change of colliders or scale.
    void Reform();
    // Out of the collisions, until Reform or another Enter; what it bore wakes.
    void TakeOut();

    BodySettings settings_;
    Vec3 position_;
    Quat rotation_;
    Vec3 previousPosition_;
    Quat previousRotation_;
    bool isActive_ = true;
    bool isAwake_ = false;
    std::shared_ptr<PhysicsCore> core_;
    std::vector<std::unique_ptr<PhysicsCollider>> colliders_;
    std::unique_ptr<Solid> solid_;
};

}  // namespace Engine
