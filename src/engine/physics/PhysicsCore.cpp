/*
 * Runs a Bullet world in which only bodies that are awake take part in the solver, while those at
 * rest are mere static obstacles. Simulate takes the requested moves, steps Bullet, reads back
 * poses and contacts, and then decides who falls asleep and who wakes. Waking spreads from a body
 * to those resting on it through the shared stack toWake. Last comes the search for what each
 * trigger touches; its results wait in a list until TellTriggers raises the events. SetAwake,
 * Enter and Leave keep a body's flag, its lists and its place in Bullet in agreement.
 */
#include "engine/physics/PhysicsCore.h"

namespace Engine {

namespace {

// Bodies this near to each other count as touching when one of them is woken.
constexpr float Reach = 0.04f;
// A collision wakes a body at rest when it would change the lighter one's speed by more than this.
constexpr float WakingBump = 0.5f;
// A body that carries at least this share of another's weight holds it.
constexpr float HoldingShare = 0.05f;
// Upward share of a contact's push. Between -0.3 and 0.3, within some 17 degrees of level, each of
// the two bodies may count as leaning on the other.
constexpr float Steep = 0.3f;
constexpr float RestTurning = 0.15f;  // radians a second
// Bodies may sink this deep into static ground; LiftOut takes away only what goes beyond it.
constexpr float MaxSinking = 0.05f;
constexpr float MaxMargin = 0.02f;

}  // namespace

PhysicsCore::PhysicsCore(PhysicsLayers layers, const PhysicsSettings& settings)
    : layers(std::move(layers)), settings(settings) {
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&pairFilter);
    bullet.setGravity(ToBullet(settings.gravity));
    // Bullet then refreshes the boxes of active objects only, so resting bodies cost nothing in a
    // step.
    bullet.setForceUpdateAllAabbs(false);
}

// Bullet would make room for 4096, some 4 MB, before there is any; those beyond it find room as they come.
btDefaultCollisionConstructionInfo PhysicsCore::RoomForContacts() {
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = 1024;
    return info;
}

// A resting dynamic body carries the static flag, so two resting bodies never form a pair, nor do
// a resting one and a kinematic one. That is why CarryOutMoves must wake what stands in the way. A
// body without enabled colliders has group and mask 0 and meets nothing.
bool PhysicsCore::PairFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    if (!(a->m_collisionFilterGroup & b->m_collisionFilterMask)) return false;
    return !static_cast<btCollisionObject*>(a->m_clientObject)->isStaticOrKinematicObject() ||
           !static_cast<btCollisionObject*>(b->m_clientObject)->isStaticOrKinematicObject();
}

void PhysicsCore::Drop(std::vector<PhysicsBody*>& list, PhysicsBody& body) {
    if (auto found = std::find(list.begin(), list.end(), &body); found != list.end()) list.erase(found);
}

void PhysicsCore::ListMoved(PhysicsBody& body) {
    body.solid_->movedInStep = step;
    if (!std::exchange(body.solid_->isListedAsMoved, true)) moved.push_back(&body);
}

// What moved in the last step stays on the list for one more, so that a drawn pose between steps arrives.
void PhysicsCore::BeginStep() {
    ++step;
    std::erase_if(moved, [this](PhysicsBody* body) {
        body->previousPosition_ = body->position_;
        body->previousRotation_ = body->rotation_;
        // A body that moved in step 7 stays listed in step 8, as 7 + 1 >= 8, and goes in step 9.
        // By then both of its poses are equal.
        body->solid_->isListedAsMoved = body->solid_->movedInStep + 1 >= step;
        return !body->solid_->isListedAsMoved;
    });
}

// Runs after BeginStep, which would otherwise overwrite the previous poses set here. The walk over
// the awake list goes backwards because SetAwake erases from it.
void PhysicsCore::CarryOutMoves() {
    // A kinematic body without a request has arrived.
    for (size_t i = awake.size(); i-- > 0;) {
        PhysicsBody& body = *awake[i];
        if (body.Kind() == BodyKind::Kinematic && !body.solid_->hasMoveRequest) SetAwake(body, false);
    }
    for (PhysicsBody* item : requests) {
        PhysicsBody& body = *item;
        PhysicsBody::Solid& solid = *body.solid_;
        solid.hasMoveRequest = false;
        Vec3 before = body.position_;
        Quat turnBefore = body.rotation_;
        if (body.Kind() == BodyKind::Kinematic && solid.isEntered) {
            // Before the move, while the body's box still lies under what rests on it. SetAwake
            // must come before the new pose too: for a body that was at rest it sets the pose to
            // interpolate from to the old one.
            WakeHeldBy(body);
            SetAwake(body, true);
            body.position_ = solid.requestedPosition;
            body.rotation_ = solid.requestedRotation;
            // Bullet reads the speed from the difference to the pose that it interpolates from.
            solid.rigid.setWorldTransform(SolidPose(body));
            WakeInTheWayOf(body);
        } else {
            body.SetPose(solid.requestedPosition, solid.requestedRotation);
        }
        // Set last, so that a pose drawn between steps glides from the old place whichever branch
        // moved the body.
        body.previousPosition_ = before;
        body.previousRotation_ = turnBefore;
    }
    requests.clear();
}

void PhysicsCore::Simulate(float seconds) {
    BeginStep();
    CarryOutMoves();
    // With nobody awake no body can move by itself, but triggers must still be searched, since
    // bodies may have been placed, added or removed since the last step.
    if (!awake.empty()) {
        // With 0 substeps Bullet makes a single step of exactly this length and keeps no remainder
        // for later.
        bullet.stepSimulation(seconds, 0);
        // The order matters: TakePoses clears the marks of who is held, ReadContacts sets them
        // anew, and Settle decides by them.
        TakePoses(seconds);
        ReadContacts(seconds);
        Settle();
    }
    FindTriggerTouches();
}

void PhysicsCore::TakePoses(float seconds) {
    for (PhysicsBody* body : awake) {
        ListMoved(*body);
        if (body->Kind() != BodyKind::Dynamic) continue;
        PhysicsBody::Solid& solid = *body->solid_;
        btRigidBody& rigid = solid.rigid;
        const btTransform& pose = rigid.getWorldTransform();
        body->rotation_ = FromBullet(pose.getRotation());
        // Bullet's pose sits at the balance point. With a massCenter of (0, 0.5, 0) and no turn, a
        // rigid body at height 2 has its origin at 1.5. SolidPose is the way back.
        body->position_ = FromBullet(pose * ToBullet(-solid.massCenter));

        btVector3 speed = rigid.getLinearVelocity();
        // Limits the upward speed only. A throwLimit above maxThrowSpeed allows more, but it sinks
        // with the body's speed: with limits of 9 and 5, a body rising at 8 is left alone and its
        // allowance drops to 8. Once used up it does not grow back here.
        float limit = std::max(solid.throwLimit, settings.maxThrowSpeed);
        if (speed.y() > limit) {
            speed.setY(limit);
            rigid.setLinearVelocity(speed);
        }
        solid.throwLimit = std::min(solid.throwLimit, speed.y());
        // The fall speed at the end of the step before, as this step's contact may already have
        // stopped the body. So it must be read before speedBefore is replaced.
        solid.fallSpeed = std::max(0.0f, -solid.speedBefore);
        solid.speedBefore = speed.y();

        bool isStill = speed.length2() < settings.restSpeed * settings.restSpeed &&
                       rigid.getAngularVelocity().length2() < RestTurning * RestTurning;
        // The body had been still long enough to rest but was kept awake, and now moves again.
        // Others may have gone to sleep on it meanwhile, so Settle wakes them. The test needs
        // stillTime as it was before the next line resets it.
        if (!isStill && solid.stillTime >= settings.restTime) stirred.push_back(body);
        solid.stillTime = isStill ? solid.stillTime + seconds : 0;
        solid.isHeld = solid.isHeldByMoving = false;
    }
}

// Which bodies bear which, and which were hit hard enough to wake.
void PhysicsCore::ReadContacts(float seconds) {
    // The speed that gravity adds in one step; times a mass it is the impulse needed to carry that
    // body. At 9.8 and 1/60 s it is about 0.16, so a 2 kg body counts as held from an impulse of
    // about 0.016.
    float fall = glm::length(settings.gravity) * seconds;
    for (int i = 0, count = dispatcher.getNumManifolds(); i < count; ++i) {
        const btPersistentManifold* contact = dispatcher.getManifoldByIndexInternal(i);
        // Bullet keeps a manifold while the boxes overlap, even when the shapes have no contact.
        if (contact->getNumContacts() == 0) continue;
        PhysicsBody& a = BodyOf(contact->getBody0());
        PhysicsBody& b = BodyOf(contact->getBody1());
        // The normal points from b towards a, so the side turns it towards the body that is to be
        // lifted.
        if (a.Kind() == BodyKind::Static) LiftOut(b, *contact, -1);
        if (b.Kind() == BodyKind::Static) LiftOut(a, *contact, 1);
        if (a.Kind() != BodyKind::Dynamic || b.Kind() != BodyKind::Dynamic) continue;

        btVector3 push(0, 0, 0);  // from b towards a
        for (int k = 0; k < contact->getNumContacts(); ++k) {
            const btManifoldPoint& point = contact->getContactPoint(k);
            push += point.m_normalWorldOnB * point.getAppliedImpulse();
        }
        float strength = push.length();
        // A body that is pushed up stands on the other; one that is pushed sideways may lean on it.
        float rise = strength > 0 ? push.y() / strength : 0;
        // For b the push is reversed, hence the mirrored test. A level push passes both, so two
        // bodies leaning on each other are both held.
        if (rise > -Steep && strength > HoldingShare * a.Mass() * fall) NoteHeld(a, b);
        if (rise < Steep && strength > HoldingShare * b.Mass() * fall) NoteHeld(b, a);
        if (!a.isAwake_) Hit(a, b, push, fall);
        if (!b.isAwake_) Hit(b, a, -push, fall);
    }
}

// A heavy body can press a light one so deep into the ground that it comes out below.
void PhysicsCore::LiftOut(PhysicsBody& body, const btPersistentManifold& contact, float side) {
    // Starting at the permitted depth and rising with each deeper point, this picks the deepest
    // contact.
    float depth = MaxSinking;
    btVector3 way(0, 0, 0);
    for (int k = 0; k < contact.getNumContacts(); ++k) {
        const btManifoldPoint& point = contact.getContactPoint(k);
        // Only ground within about 26 degrees of level lifts; walls and steep slopes don't.
        if (-point.getDistance() <= depth || side * point.m_normalWorldOnB.y() < 0.9f) continue;
        depth = -point.getDistance();
        // Leaves the permitted depth: a body sunk by 0.12 is raised by 0.07.
        way = point.m_normalWorldOnB * (side * (depth - MaxSinking));
    }
    if (depth == MaxSinking) return;
    // TakePoses has already read the pose, so the rigid body and position_ must be shifted alike.
    body.solid_->rigid.translate(way);
    body.position_ += FromBullet(way);
}

void PhysicsCore::NoteHeld(PhysicsBody& body, const PhysicsBody& holder) const {
    body.solid_->isHeld = true;
    // A holder that is awake but has been still for restTime counts as calm; otherwise bodies that
    // hold each other would wait for one another forever. One moving holder is enough to keep the
    // body awake.
    if (holder.isAwake_ && holder.solid_->stillTime < settings.restTime) body.solid_->isHeldByMoving = true;
}

// To Bullet the resting body was a wall. When the blow is hard enough it wakes, and both go on with what
// speed the blow leaves them.
void PhysicsCore::Hit(PhysicsBody& resting, PhysicsBody& other, const btVector3& push, float fall) {
    // Weight alone is no blow: from above, only speed counts that was there before the step.
    float blow = push.y() < 0 ? other.Mass() * std::max(0.0f, other.solid_->fallSpeed - fall) : push.y();
    btVector3 sideways(push.x(), 0, push.z());
    // Measured by the lighter body: a 1 kg body against a resting one of 4 kg needs a blow of 0.5.
    // A body merely lying on top has no fall speed, so its weight doesn't wake what is below.
    if (sideways.length() + blow < WakingBump * std::min(resting.Mass(), other.Mass())) return;
    toWake.push_back(&resting);
    // Shares the sideways impulse over both masses. If 1 kg at 4 m/s is stopped dead by a resting
    // 3 kg, the push is 4 and both go on at 1 m/s. Several hits add up in speedFromHits until
    // SetAwake hands them over.
    btVector3 speed = sideways / (resting.Mass() + other.Mass());
    other.solid_->rigid.setLinearVelocity(other.solid_->rigid.getLinearVelocity() + speed);
    resting.solid_->speedFromHits += speed;
}

// A body comes to rest only on what is still, and wakes when that begins to move.
void PhysicsCore::Settle() {
    for (size_t i = awake.size(); i-- > 0;) {
        PhysicsBody& body = *awake[i];
        // Bodies without enabled colliders are never put to sleep here.
        if (body.Kind() != BodyKind::Dynamic || body.solid_->enabledColliders == 0) continue;
        if (body.solid_->stillTime >= settings.restTime && !body.solid_->isHeldByMoving)
            SetAwake(body, false);
    }
    // Only after the walk above, since waking appends to the awake list. The final WakeListed(0)
    // handles the bodies that Hit put on the stack.
    for (PhysicsBody* body : stirred) WakeHeldBy(*body);
    stirred.clear();
    WakeListed(0);
}

// An awake body joins Bullet's world in full. A resting one only gets a broadphase proxy: awake
// bodies still collide with it, but the world never visits it in its loops.
void PhysicsCore::Enter(PhysicsBody& body) {
    if (!body.isActive_) return;
    PhysicsBody::Solid& solid = *body.solid_;
    bool collides = solid.enabledColliders > 0;
    int group = collides ? static_cast<int>(1u << body.Layer()) : 0;
    int mask = collides ? static_cast<int>(layers.Mask(body.Layer())) : 0;
    isQuiet = false;
    if (body.isAwake_) {
        bullet.addRigidBody(&solid.rigid, group, mask);
        // addRigidBody gives the body the world's gravity, so this has to follow it.
        if (!body.settings_.useGravity) solid.rigid.setGravity({0, 0, 0});
        solid.isEntered = solid.wasEverAwake = true;
        return;
    }
    if (!collides) return;
    btVector3 min, max;
    btCollisionShape* shape = solid.rigid.getCollisionShape();
    shape->getAabb(solid.rigid.getWorldTransform(), min, max);
    solid.rigid.setBroadphaseHandle(
        broadphase.createProxy(min, max, shape->getShapeType(), &solid.rigid, group, mask, &dispatcher));
    // The world doesn't renew the tag of an object it doesn't list; one left from waking days
    // would put the contacts into a wrong island.
    solid.rigid.setIslandTag(-1);
    solid.isEntered = true;
    // Leave takes this back by the kind and layer it finds then, so a body must leave before
    // either changes.
    if (body.Kind() == BodyKind::Dynamic) ++restingOnLayer[body.Layer()];
}

void PhysicsCore::Leave(PhysicsBody& body) {
    PhysicsBody::Solid& solid = *body.solid_;
    if (!solid.isEntered) return;
    solid.isEntered = false;
    isQuiet = false;
    if (body.isAwake_) {
        bullet.removeRigidBody(&solid.rigid);
        return;
    }
    btBroadphaseProxy* proxy = solid.rigid.getBroadphaseHandle();
    // Frees the contacts of the proxy's pairs while the proxy still exists.
    broadphase.getOverlappingPairCache()->cleanProxyFromPairs(proxy, &dispatcher);
    broadphase.destroyProxy(proxy, &dispatcher);
    solid.rigid.setBroadphaseHandle(nullptr);
    if (body.Kind() == BodyKind::Dynamic) --restingOnLayer[body.Layer()];
}

void PhysicsCore::SetAwake(PhysicsBody& body, bool isAwake) {
    if (body.isAwake_ == isAwake) return;
    // Leave chooses how to take the body out by isAwake_, so it must run before the flag changes.
    Leave(body);
    body.isAwake_ = isAwake;
    // A switched-off body only has its flag changed; lists and Bullet stay untouched.
    if (!body.isActive_) return;
    PhysicsBody::Solid& solid = *body.solid_;
    solid.stillTime = solid.throwLimit = solid.speedBefore = 0;
    if (isAwake) {
        awake.push_back(&body);
    } else {
        Drop(awake, body);
    }
    // Before Enter, because Bullet reads the static and kinematic flags when the body is added,
    // for gravity among other things.
    ApplyMotionState(body);
    solid.rigid.setLinearVelocity(std::exchange(solid.speedFromHits, btVector3(0, 0, 0)));
    Enter(body);
}

void PhysicsCore::Wake(PhysicsBody& first) {
    if (first.Kind() != BodyKind::Dynamic) return;
    // Taken before stillTime is cleared. Only a body that lay still passes the waking on, which
    // ends the chain when bodies hold each other or one is listed twice.
    bool layStill = !first.isAwake_ || first.solid_->stillTime >= settings.restTime;
    first.solid_->stillTime = 0;
    SetAwake(first, true);
    if (layStill) WakeHeldBy(first);
}

// A cheap test that spares a broadphase search: it counts resting bodies on colliding layers
// anywhere in the world, not just nearby.
bool PhysicsCore::HasRestingNeighbours(const PhysicsBody& body) const {
    uint32_t mask = layers.Mask(body.Layer());
    for (int layer = 0; layer < PhysicsLayers::Max; ++layer) {
        if (restingOnLayer[layer] > 0 && ((mask >> layer) & 1)) return true;
    }
    return false;
}

// Whether a change of `body` concerns the resting `other`, which touches it.
bool PhysicsCore::BearsOn(const PhysicsBody& body, const PhysicsBody& other, bool liesHigher) {
    bool wasEverAwake = other.solid_->wasEverAwake;
    switch (body.Kind()) {
        // Scenery is built and shifted while things are being laid out on it: those stay as they were laid.
        case BodyKind::Static:
            return wasEverAwake;
        case BodyKind::Kinematic:
            return true;
        // A body that never moved has no contacts yet: its place tells whether it lies on this one.
        case BodyKind::Dynamic:
            // isHeld keeps what the last contacts said, as TakePoses clears it for awake bodies
            // only. It doesn't tell who the holder is, so a held body wakes for any dynamic one it
            // touches.
            return wasEverAwake ? other.solid_->isHeld : liesHigher;
    }
    return true;
}

void PhysicsCore::WakeHeldBy(PhysicsBody& body) {
    if (!body.solid_->isEntered || !HasRestingNeighbours(body)) return;
    btVector3 min, max, reach(Reach, Reach, Reach);
    body.solid_->rigid.getAabb(min, max);
    uint32_t mask = layers.Mask(body.Layer());
    // For a box from height 1 to 2 this is 1.1: something lying on top with its underside at 1.9
    // counts as higher, a neighbour on the same floor doesn't.
    float above = min.y() + 0.1f * (max.y() - min.y());
    size_t first = toWake.size();
    // The search only collects. Waking within it would add and remove proxies while the broadphase
    // is being walked.
    ForEachBodyIn(min - reach, max + reach, [&](PhysicsBody& other, const btBroadphaseProxy& proxy) {
        if (&other == &body || other.isAwake_ || other.Kind() != BodyKind::Dynamic) return;
        if (!((mask >> other.Layer()) & 1)) return;
        if (BearsOn(body, other, proxy.m_aabbMin.y() > above)) toWake.push_back(&other);
    });
    WakeListed(first);
}

// Calls nest, as Wake may list and wake more. Each works down to the size the stack had when it
// began, leaving the entries of outer calls alone.
void PhysicsCore::WakeListed(size_t first) {
    while (toWake.size() > first) {
        PhysicsBody* next = toWake.back();
        toWake.pop_back();
        Wake(*next);
    }
}

// Unlike WakeHeldBy it adds no reach and doesn't ask who holds whom: any overlap of the boxes at
// the body's present place will do.
void PhysicsCore::WakeInTheWayOf(PhysicsBody& body) {
    if (!body.solid_->isEntered || !HasRestingNeighbours(body)) return;
    btVector3 min, max;
    body.solid_->rigid.getAabb(min, max);
    uint32_t mask = layers.Mask(body.Layer());
    size_t first = toWake.size();
    ForEachBodyIn(min, max, [&](PhysicsBody& other, const btBroadphaseProxy&) {
        if (other.isAwake_ || other.Kind() != BodyKind::Dynamic || !((mask >> other.Layer()) & 1)) return;
        if (body.Kind() != BodyKind::Static || other.solid_->wasEverAwake) toWake.push_back(&other);
    });
    WakeListed(first);
}

bool PhysicsCore::Touch(const btConvexShape& a, const btTransform& placeOfA, const btConvexShape& b,
                        const btTransform& placeOfB) {
    btGjkEpaSolver2::sResults result;
    btVector3 guess = placeOfB.getOrigin() - placeOfA.getOrigin();
    // With equal origins the search would have no direction to start from; they count as touching.
    if (guess.fuzzyZero()) return true;
    // It measures the cores without their margins, and answers false when even those overlap.
    if (!btGjkEpaSolver2::Distance(&a, placeOfA, &b, placeOfB, guess, result)) return true;
    // The gap between the cores is bridged by both margins: with 0.02 each, shapes touch up to a
    // gap of 0.04. A sphere's core is its centre and its margin the radius.
    return result.distance <= a.getMarginNonVirtual() + b.getMarginNonVirtual();
}

btTransform PhysicsCore::SolidPose(const PhysicsBody& body) {
    btTransform pose(ToBullet(body.rotation_), ToBullet(body.position_));
    pose.setOrigin(pose * ToBullet(body.solid_->massCenter));
    return pose;
}

// Awake dynamic bodies get mass and inertia, other awake ones are kinematic to Bullet, and
// everything at rest is static, whatever its kind.
void PhysicsCore::ApplyMotionState(PhysicsBody& body) {
    btRigidBody& rigid = body.solid_->rigid;
    bool isDynamic = body.isAwake_ && body.Kind() == BodyKind::Dynamic;
    btVector3 inertia(0, 0, 0);
    float mass = std::max(body.Mass(), 0.0001f);  // none at all would mean static
    if (isDynamic) rigid.getCollisionShape()->calculateLocalInertia(mass, inertia);
    rigid.setMassProps(isDynamic ? mass : 0, inertia);
    // Read after setMassProps, which itself changes the static flag according to the mass.
    int flags = rigid.getCollisionFlags() &
                ~(btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_KINEMATIC_OBJECT);
    if (!isDynamic) {
        flags |= body.isAwake_ ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT;
        rigid.setLinearVelocity({0, 0, 0});
        rigid.setAngularVelocity({0, 0, 0});
    }
    rigid.setCollisionFlags(flags);
    rigid.updateInertiaTensor();
    rigid.clearForces();
    // Without this Bullet could read a speed from the difference to an outdated pose.
    rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
    rigid.setInterpolationLinearVelocity(rigid.getLinearVelocity());
    rigid.setInterpolationAngularVelocity(rigid.getAngularVelocity());
    // Bullet's own sleeping is off, since Settle decides. Forced, because the plain setter refuses
    // to leave DISABLE_DEACTIVATION.
    rigid.forceActivationState(body.isAwake_ ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
}

std::unique_ptr<btConvexShape> PhysicsCore::MakeShape(const PhysicsShape& shape, Vec3 scale) {
    scale = glm::max(glm::abs(scale), Vec3(0.001f));  // things may grow out of nothing
    Vec3 size = shape.Size() * scale;
    switch (shape.GetKind()) {
        case PhysicsShape::Kind::Box:
            return std::make_unique<btBoxShape>(ToBullet(size * 0.5f));
        case PhysicsShape::Kind::Sphere:
            return std::make_unique<btSphereShape>(std::max({size.x, size.y, size.z}) * 0.5f);
        case PhysicsShape::Kind::Cylinder:
            return std::make_unique<btCylinderShape>(ToBullet(size * 0.5f));
        case PhysicsShape::Kind::Hull:
            break;
    }
    // Bullet adds its margin outside a hull, so the corners draw in by as much.
    float margin = std::clamp(0.05f * std::min({size.x, size.y, size.z}), 0.001f, MaxMargin);
    Vec3 drawnIn = glm::max(Vec3(0.1f), 1.0f - 2 * margin / size) * scale;
    auto hull = std::make_unique<btConvexHullShape>();
    for (Vec3 corner : shape.Points()) {
        // Points are laid out around the centre of mass, but drawn in towards the centre of the
        // shape.
        Vec3 middle = (shape.Center() - shape.CenterOfMass()) * scale;
        hull->addPoint(ToBullet(middle + (corner - shape.Center()) * drawnIn), false);
    }
    hull->setMargin(margin);
    // Once for all points, which were added without it, and after the margin, which the box
    // includes.
    hull->recalcLocalAabb();
    return hull;
}

void PhysicsCore::AddTrigger(PhysicsCollider& trigger) {
    triggers.push_back(&trigger);
    isQuiet = false;
}

void PhysicsCore::Forget(PhysicsCollider& collider) {
    for (TriggerNews& item : news) {
        if (item.trigger == &collider || item.other == &collider) item.trigger = nullptr;
    }
    // triggersTouched counts the triggers whose lists hold a collider. A trigger that goes gives
    // back its counts; then the collider itself is struck from other lists, and the search stops
    // as soon as its count is 0.
    for (PhysicsCollider* other : collider.form_->inside) --other->form_->triggersTouched;
    collider.form_->inside.clear();
    for (size_t i = 0; i < triggers.size() && collider.form_->triggersTouched > 0; ++i) {
        collider.form_->triggersTouched -=
            static_cast<int>(std::erase(triggers[i]->form_->inside, &collider));
    }
    isQuiet = false;
}

void PhysicsCore::FindTriggerTouches() {
    // Nothing moved, entered, left or was forgotten, so the lists from last time still hold.
    if (isQuiet && moved.empty()) return;
    isQuiet = true;
    for (PhysicsCollider* trigger : triggers) {
        if (!trigger->IsEnabled() || !trigger->Body().IsActive()) continue;
        const btConvexShape& shape = *trigger->form_->shape;
        btTransform place = PlaceOf(*trigger);
        btVector3 min, max;
        shape.getAabb(place, min, max);
        touching.clear();
        ForEachBodyIn(min, max, [&](PhysicsBody& body, const btBroadphaseProxy&) {
            if (body.Kind() == BodyKind::Static || !body.settings_.isSeenByTriggers ||
                &body == &trigger->Body())
                return;
            for (const auto& collider : body.Colliders()) {
                if (collider->IsTrigger() || !collider->IsEnabled()) continue;
                if (Touch(shape, place, *collider->form_->shape, PlaceOf(*collider)))
                    touching.push_back(collider.get());
            }
        });
        // Both lists must be in this order for the binary searches; erasing in Forget keeps it.
        std::sort(touching.begin(), touching.end(), WasMadeBefore);

        auto& inside = trigger->form_->inside;
        // With A and B inside before and B and C touching now, A is told as left, C as entered,
        // and B not at all.
        for (PhysicsCollider* other : inside) {
            if (std::binary_search(touching.begin(), touching.end(), other, WasMadeBefore)) continue;
            news.push_back({trigger, other, false});
            --other->form_->triggersTouched;
        }
        for (PhysicsCollider* other : touching) {
            if (std::binary_search(inside.begin(), inside.end(), other, WasMadeBefore)) continue;
            news.push_back({trigger, other, true});
            ++other->form_->triggersTouched;
        }
        inside = touching;
    }
}

// Runs apart from the search, so handlers may change bodies and colliders without disturbing its
// loops.
void PhysicsCore::TellTriggers() {
    // A handler may destroy or switch off anything; Forget() then strikes it off this list.
    for (size_t i = 0; i < news.size(); ++i) {
        TriggerNews item = std::exchange(news[i], {});
        if (!item.trigger) continue;
        (item.hasEntered ? item.trigger->OnEnter : item.trigger->OnExit).Raise(*item.other);
    }
    news.clear();
}

// inSolid is relative to the balance point, where the rigid body has its origin, not to the body's
// own origin.
btTransform PhysicsCore::PlaceOf(const PhysicsCollider& collider) {
    return collider.Body().solid_->rigid.getWorldTransform() * collider.form_->inSolid;
}

}  // namespace Engine
