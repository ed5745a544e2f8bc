/*
 * Passes stepping and settings on to the shared PhysicsCore and answers the queries itself. Solid
 * colliders are found through Bullet's broadphase, while triggers are tested one by one from the
 * core's own list. Both ways apply the caller's QueryFilter and end in PhysicsCollider pointers,
 * not Bullet objects.
 */
#include "engine/physics/PhysicsWorld.h"

#include "engine/physics/PhysicsCore.h"

namespace Engine {

PhysicsWorld::PhysicsWorld(PhysicsLayers layers, const PhysicsSettings& settings)
    : core_(std::make_shared<PhysicsCore>(std::move(layers), settings)) {}

PhysicsWorld::~PhysicsWorld() = default;

const PhysicsLayers& PhysicsWorld::Layers() const {
    return core_->layers;
}

const PhysicsSettings& PhysicsWorld::Settings() const {
    return core_->settings;
}
void PhysicsWorld::SetGravity(Vec3 gravity) {
    // The value is kept twice, for Settings() and for Bullet's own step, so both have to change
    // together.
    core_->settings.gravity = gravity;
    core_->bullet.setGravity(ToBullet(gravity));
}

void PhysicsWorld::Simulate(float seconds) {
    // Raised before the core steps, so what listeners do to bodies counts in this very step.
    OnStep.Raise(seconds);
    core_->Simulate(seconds);
}

void PhysicsWorld::TellTriggers() {
    core_->TellTriggers();
}

std::span<PhysicsBody* const> PhysicsWorld::MovedBodies() const {
    // A view of the core's own list, not a copy: it holds only until that list changes.
    return core_->moved;
}

int PhysicsWorld::AwakeCount() const {
    return static_cast<int>(core_->awake.size());
}

namespace {

bool IsWanted(const PhysicsCollider& collider, const QueryFilter& filter) {
    return collider.IsEnabled() && collider.Body().IsActive() &&
           ((filter.layers >> collider.Body().Layer()) & 1) && (filter.findTriggers || !collider.IsTrigger());
}

// Bullet tells which child of a compound was hit; the colliders in it are the enabled solid ones, in order.
PhysicsCollider* SolidCollider(const PhysicsBody& body, int child) {
    for (const auto& collider : body.Colliders()) {
        // The count goes down only at colliders that pass the first two tests, so child 2 skips
        // two of them and gives the third. Zero or less gives the first, which serves bodies
        // without a compound.
        if (!collider->IsTrigger() && collider->IsEnabled() && child-- <= 0) return collider.get();
    }
    return nullptr;
}

}  // namespace

std::optional<RayHit> PhysicsWorld::RayCast(Vec3 from, Vec3 direction, float maxDistance,
                                            const QueryFilter& filter) const {
    // A zero direction can't be normalized, so it has to be turned away before the next line.
    if (direction == Vec3(0) || maxDistance <= 0) return std::nullopt;
    Vec3 to = from + glm::normalize(direction) * maxDistance;

    struct Nearest final : btCollisionWorld::RayResultCallback {
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const PhysicsBody& body =
                PhysicsCore::BodyOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
            return proxy->m_collisionFilterGroup != 0 && ((layers >> body.Layer()) & 1);
        }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isNormalInWorld) override {
            // Recording the fraction shortens the ray for everything tested later, so only nearer
            // hits get here again.
            m_closestHitFraction = result.m_hitFraction;
            m_collisionObject = result.m_collisionObject;
            // Bullet may give the normal in the object's own axes; then it has to be turned into
            // the world's.
            normal = isNormalInWorld
                         ? result.m_hitNormalLocal
                         : m_collisionObject->getWorldTransform().getBasis() * result.m_hitNormalLocal;
            child = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0;
            // Null while Bullet's own ray test runs, so a solid hit leaves no trigger; in the loop
            // over the triggers it is the one being tested.
            trigger = candidate;
            return result.m_hitFraction;
        }
        uint32_t layers = 0;
        btVector3 normal{0, 1, 0};
        int child = 0;
        PhysicsCollider* candidate = nullptr;
        PhysicsCollider* trigger = nullptr;
    } nearest;
    nearest.layers = filter.layers;
    core_->bullet.rayTest(ToBullet(from), ToBullet(to), nearest);

    if (filter.findTriggers) {
        btTransform start(btQuaternion::getIdentity(), ToBullet(from)),
            end(btQuaternion::getIdentity(), ToBullet(to));
        // Goes on with the same result object, so a trigger wins only if it is hit before the
        // nearest solid.
        for (PhysicsCollider* trigger : core_->triggers) {
            if (!IsWanted(*trigger, filter)) continue;
            nearest.candidate = trigger;
            // Lends the trigger's shape and place to Bullet for this one test and is gone after
            // the pass. Later code may therefore look into m_collisionObject only when
            // nearest.trigger is null.
            btCollisionObject object;
            object.setUserPointer(&trigger->Body());
            object.setWorldTransform(PhysicsCore::PlaceOf(*trigger));
            btCollisionWorld::rayTestSingle(start, end, &object, core_->ShapeOf(*trigger),
                                            object.getWorldTransform(), nearest);
        }
    }
    if (!nearest.m_collisionObject) return std::nullopt;
    PhysicsCollider* hit = nearest.trigger
                               ? nearest.trigger
                               : SolidCollider(PhysicsCore::BodyOf(nearest.m_collisionObject), nearest.child);
    // The fraction is a share of the whole ray: 0.25 with a maxDistance of 8 gives 2.
    float distance = nearest.m_closestHitFraction * maxDistance;
    return RayHit{hit, from + glm::normalize(direction) * distance, FromBullet(nearest.normal), distance};
}

void PhysicsWorld::FindTouching(const PhysicsShape& shape, Vec3 position, const Quat& rotation,
                                const QueryFilter& filter, std::vector<PhysicsCollider*>& found) const {
    found.clear();
    auto form = PhysicsCore::MakeShape(shape, Vec3(1));
    // MakeShape centres the form on its balance point, so the place must be shifted by that point,
    // turned with the shape, for the caller's position to mean the shape's own origin.
    btTransform place(ToBullet(rotation), ToBullet(position + rotation * shape.CenterOfMass()));
    btVector3 min, max;
    form->getAabb(place, min, max);
    auto test = [&](PhysicsCollider& collider) {
        if (!IsWanted(collider, filter)) return;
        if (PhysicsCore::Touch(*form, place, *core_->ShapeOf(collider), PhysicsCore::PlaceOf(collider))) {
            found.push_back(&collider);
        }
    };
    // The broadphase compares only boxes, so each candidate still needs the exact test. Triggers
    // are left out here because the list below covers them; otherwise one could be found twice.
    core_->ForEachBodyIn(min, max, [&](PhysicsBody& body, const btBroadphaseProxy&) {
        for (const auto& collider : body.Colliders()) {
            if (!collider->IsTrigger()) test(*collider);
        }
    });
    if (filter.findTriggers) {
        for (PhysicsCollider* trigger : core_->triggers) test(*trigger);
    }
    // The broadphase promises no order, so sorting by serial makes equal queries give equal lists.
    std::sort(found.begin(), found.end(), PhysicsCore::WasMadeBefore);
}

}  // namespace Engine
