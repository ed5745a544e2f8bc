// The inside of the physics layer: the Bullet world and what stands between it and the bodies. Only this
// folder's source files include it, since it brings in Bullet.
//
// Bullet's own lists hold only what is awake. A body at rest, of any kind, is a static object that is
// known to the broadphase alone: others bump into it and queries find it, but no step ever looks at it.
#pragma once

#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <btBulletDynamicsCommon.h>

#include "engine/physics/PhysicsWorld.h"

namespace Engine {

inline btVector3 ToBullet(Vec3 v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion ToBullet(const Quat& q) {
    return {q.x, q.y, q.z, q.w};
}
inline Vec3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quat FromBullet(const btQuaternion& q) {
    return {q.w(), q.x(), q.y(), q.z()};
}

// A collider's convex shape in Bullet, made to measure and centred on its balance point.
struct PhysicsCollider::Form {
    std::unique_ptr<btConvexShape> shape;  // none when it has to be made anew
    btTransform inSolid = btTransform::getIdentity();
    // Counts colliders in the order in which they were made; events and query results follow it.
    uint64_t serial = 0;
    // For a trigger: the colliders that touch it, by serial.
    std::vector<PhysicsCollider*> inside;
    // For the others: how many triggers have them on that list.
    int triggersTouched = 0;
};

// A body's rigid body in Bullet, whose origin is the balance point of its solid colliders.
struct PhysicsBody::Solid {
    explicit Solid(const btRigidBody::btRigidBodyConstructionInfo& info) : rigid(info) {}

    btRigidBody rigid;
    std::unique_ptr<btCompoundShape> compound;  // where a body has several colliders, or a turned one
    Vec3 massCenter{0, 0, 0};                   // the balance point in the body, scaled
    int enabledColliders = 0;

    bool isEntered = false;  // known to the broadphase
    // What collisions may lift it to; higher after a caller has thrown it up.
    float throwLimit = 0;
    float stillTime = 0;
    float speedBefore = 0;  // upwards, after the last step
    float fallSpeed = 0;    // downwards, before the last step
    btVector3 speedFromHits{0, 0, 0};
    // Something that isn't scenery bears a part of its weight, so that it may fall when that one goes.
    bool isHeld = false;
    bool isHeldByMoving = false;
    bool wasEverAwake = false;

    uint64_t movedInStep = 0;
    bool isListedAsMoved = false;
    bool hasMoveRequest = false;
    Vec3 requestedPosition{0, 0, 0};
    Quat requestedRotation = NoRotation;
};

struct PhysicsCore {
    PhysicsCore(PhysicsLayers layers, const PhysicsSettings& settings);

    // A step, in its parts.
    void BeginStep();
    void CarryOutMoves();
    void Simulate(float seconds);
    void TakePoses(float seconds);
    void ReadContacts(float seconds);
    static void LiftOut(PhysicsBody& body, const btPersistentManifold& contact, float side);
    void NoteHeld(PhysicsBody& body, const PhysicsBody& holder) const;
    void Hit(PhysicsBody& resting, PhysicsBody& other, const btVector3& push, float fall);
    void Settle();
    void FindTriggerTouches();
    void TellTriggers();

    void ListMoved(PhysicsBody& body);
    static void Drop(std::vector<PhysicsBody*>& list, PhysicsBody& body);

    // Into the broadphase, and into Bullet's lists if the body is awake; and out of both.
    void Enter(PhysicsBody& body);
    void Leave(PhysicsBody& body);
    // Wakes a dynamic body, and what lies on it.
    void Wake(PhysicsBody& body);
    void SetAwake(PhysicsBody& body, bool awake);
    // Call it before `body` goes, is switched off or is put elsewhere: wakes what it may have borne.
    void WakeHeldBy(PhysicsBody& body);
    // Wakes the bodies at rest that a moved body now touches.
    void WakeInTheWayOf(PhysicsBody& body);
    static bool BearsOn(const PhysicsBody& body, const PhysicsBody& other, bool liesHigher);
    bool HasRestingNeighbours(const PhysicsBody& body) const;
    // Wakes what stands on the `toWake` list from `first` on.
    void WakeListed(size_t first);

    void AddTrigger(PhysicsCollider& trigger);
    // From now on no trigger tells of the collider.
    void Forget(PhysicsCollider& collider);

    // Visits the bodies with solid colliders whose boxes meet this one.
    template <class Visit>
    void ForEachBodyIn(const btVector3& min, const btVector3& max, Visit&& visit) {
        struct Callback final : btBroadphaseAabbCallback {
            explicit Callback(Visit& visit) : visit(visit) {}
            bool process(const btBroadphaseProxy* proxy) override {
                visit(BodyOf(static_cast<btCollisionObject*>(proxy->m_clientObject)), *proxy);
                return true;
            }
            Visit& visit;
        };
        Callback callback(visit);
        broadphase.aabbTest(min, max, callback);
    }

    static PhysicsBody& BodyOf(const btCollisionObject* object) {
        return *static_cast<PhysicsBody*>(object->getUserPointer());
    }
    static bool Touch(const btConvexShape& a, const btTransform& placeOfA, const btConvexShape& b,
                      const btTransform& placeOfB);
    // Centred on the shape's balance point.
    static std::unique_ptr<btConvexShape> MakeShape(const PhysicsShape& shape, Vec3 scale);
    static btTransform SolidPose(const PhysicsBody& body);
    static btTransform PlaceOf(const PhysicsCollider& collider);
    static const btConvexShape* ShapeOf(const PhysicsCollider& collider) {
        return collider.form_->shape.get();
    }
    static bool WasMadeBefore(const PhysicsCollider* a, const PhysicsCollider* b) {
        return a->form_->serial < b->form_->serial;
    }
    // Makes the rigid body dynamic, kinematic or static in Bullet's eyes.
    static void ApplyMotionState(PhysicsBody& body);

    struct TriggerNews {
        PhysicsCollider* trigger = nullptr;
        PhysicsCollider* other = nullptr;
        bool hasEntered = false;
    };
    struct PairFilter final : btOverlapFilterCallback {
        bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    };
    static btDefaultCollisionConstructionInfo RoomForContacts();

    PhysicsLayers layers;
    PhysicsSettings settings;
    PairFilter pairFilter;
    btDefaultCollisionConfiguration configuration{RoomForContacts()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};

    uint64_t step = 0;
    std::vector<PhysicsBody*> awake;
    std::vector<PhysicsBody*> moved;
    std::vector<PhysicsBody*> requests;
    std::vector<PhysicsCollider*> triggers;
    std::vector<TriggerNews> news;
    std::array<int, PhysicsLayers::Max> restingOnLayer{};
    uint64_t lastSerial = 0;
    // Nothing has moved, come or gone since the triggers were last looked at.
    bool isQuiet = true;

    std::vector<PhysicsBody*> toWake;
    // Lay still for long enough to bear others, and began to move.
    std::vector<PhysicsBody*> stirred;
    std::vector<PhysicsCollider*> touching;
};

}  // namespace Engine
