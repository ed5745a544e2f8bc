#include "engine/physics/PhysicsBody.h"

#include "engine/physics/PhysicsCore.h"

namespace Engine {

namespace {

btCollisionShape* Formless() {
    static btEmptyShape shape;
    return &shape;
}

}  // namespace

PhysicsCollider::PhysicsCollider(PhysicsBody& body, const ColliderSettings& settings)
    : body_(body), settings_(settings), form_(std::make_unique<Form>()) {
    form_->serial = ++body.core_->lastSerial;
    if (IsTrigger()) body.core_->AddTrigger(*this);
}

PhysicsCollider::~PhysicsCollider() {
    body_.core_->Forget(*this);
    if (IsTrigger()) std::erase(body_.core_->triggers, this);
}

void PhysicsCollider::SetEnabled(bool enabled) {
    if (settings_.isEnabled == enabled) return;
    if (!enabled) body_.core_->Forget(*this);
    settings_.isEnabled = enabled;
    body_.core_->isQuiet = false;
    if (!IsTrigger()) body_.Reform();
}

void PhysicsCollider::SetShape(const PhysicsShape& shape) {
    body_.TakeOut();
    settings_.shape = shape;
    form_->shape.reset();
    body_.Reform();
}

void PhysicsCollider::SetPlace(Vec3 position, const Quat& rotation, Vec3 scale) {
    if (settings_.position == position && settings_.rotation == rotation && settings_.scale == scale) return;
    body_.TakeOut();
    settings_.position = position;
    settings_.rotation = rotation;
    settings_.scale = scale;
    form_->shape.reset();
    body_.Reform();
}

const std::vector<PhysicsCollider*>& PhysicsCollider::Inside() const {
    return form_->inside;
}

Bounds PhysicsCollider::WorldBounds() const {
    btTransform place = PhysicsCore::PlaceOf(*this);
    // Bullet's own box is loose for hulls that are turned, so each side is found from the shape itself.
    Bounds bounds;
    for (int axis = 0; axis < 3; ++axis) {
        btVector3 direction = place.getBasis().getRow(axis);
        bounds.max[axis] = (place * form_->shape->localGetSupportingVertex(direction))[axis];
        bounds.min[axis] = (place * form_->shape->localGetSupportingVertex(-direction))[axis];
    }
    return bounds;
}

Vec3 PhysicsCollider::ClosestPoint(Vec3 point) const {
    btTransform place = PhysicsCore::PlaceOf(*this);
    if (settings_.shape.GetKind() == PhysicsShape::Kind::Box) {
        btVector3 half = static_cast<const btBoxShape&>(*form_->shape).getHalfExtentsWithMargin();
        btVector3 local = place.inverse() * ToBullet(point);
        btVector3 nearest = local;
        nearest.setMax(-half);
        nearest.setMin(half);
        return nearest == local ? point : FromBullet(place * nearest);
    }
    btGjkEpaSolver2::sResults result;
    btSphereShape dot(0);
    btTransform there(btQuaternion::getIdentity(), ToBullet(point));
    btVector3 guess = there.getOrigin() - place.getOrigin();
    if (guess.fuzzyZero()) return point;
    if (!btGjkEpaSolver2::Distance(form_->shape.get(), place, &dot, there, guess, result)) return point;
    float margin = form_->shape->getMarginNonVirtual();
    if (result.distance <= margin) return point;
    btVector3 outwards = (there.getOrigin() - result.witnesses[0]).normalized();
    return FromBullet(result.witnesses[0] + outwards * margin);
}

PhysicsBody::PhysicsBody(PhysicsWorld& world, const BodySettings& settings)
    : settings_(settings),
      position_(settings.position),
      rotation_(settings.rotation),
      previousPosition_(settings.position),
      previousRotation_(settings.rotation),
      core_(world.core_) {
    btRigidBody::btRigidBodyConstructionInfo info(0, nullptr, Formless());
    info.m_linearDamping = settings.damping;
    info.m_angularDamping = settings.angularDamping;
    solid_ = std::make_unique<Solid>(info);
    solid_->rigid.setUserPointer(this);
    if (!settings.useGravity) solid_->rigid.setFlags(solid_->rigid.getFlags() | BT_DISABLE_WORLD_GRAVITY);
    SetSurface(settings.surface);
    Reform();
    if (settings.kind == BodyKind::Dynamic && !settings.startAsleep) core_->SetAwake(*this, true);
}

PhysicsBody::~PhysicsBody() {
    TakeOut();
    std::erase(core_->awake, this);
    std::erase(core_->moved, this);
    std::erase(core_->requests, this);
}

PhysicsCollider& PhysicsBody::AddCollider(const ColliderSettings& settings) {
    colliders_.push_back(std::make_unique<PhysicsCollider>(*this, settings));
    Reform();
    return *colliders_.back();
}

void PhysicsBody::RemoveCollider(PhysicsCollider& collider) {
    TakeOut();
    std::erase_if(colliders_, [&](const auto& item) { return item.get() == &collider; });
    Reform();
}

void PhysicsBody::ReplaceColliders(std::span<const ColliderSettings> colliders) {
    TakeOut();
    colliders_.clear();
    for (const ColliderSettings& settings : colliders) {
        colliders_.push_back(std::make_unique<PhysicsCollider>(*this, settings));
    }
    Reform();
}

void PhysicsBody::TakeOut() {
    core_->WakeHeldBy(*this);
    core_->Leave(*this);
}

void PhysicsBody::Reform() {
    TakeOut();
    // Switched-off colliders still give a body its weight: a thing that nothing touches any more falls on
    // as it fell.
    Solid& solid = *solid_;
    Vec3 moment{0, 0, 0};
    float volume = 0;
    int solids = 0;
    solid.enabledColliders = 0;
    for (const auto& collider : colliders_) {
        const ColliderSettings& settings = collider->settings_;
        Vec3 scale = settings.scale * settings_.scale;
        if (!collider->form_->shape) collider->form_->shape = PhysicsCore::MakeShape(settings.shape, scale);
        if (settings.isTrigger) continue;
        ++solids;
        solid.enabledColliders += settings.isEnabled;
        Vec3 size = settings.shape.Size() * scale;
        float share = std::abs(size.x * size.y * size.z);
        moment += share * (settings.position * settings_.scale +
                           settings.rotation * (settings.shape.CenterOfMass() * scale));
        volume += share;
    }
    solid.massCenter = volume > 0 ? moment / volume : Vec3(0);

    const PhysicsCollider* only = nullptr;
    for (const auto& collider : colliders_) {
        const ColliderSettings& settings = collider->settings_;
        Vec3 middle = settings.position * settings_.scale +
                      settings.rotation * (settings.shape.CenterOfMass() * settings.scale * settings_.scale);
        collider->form_->inSolid =
            btTransform(ToBullet(settings.rotation), ToBullet(middle - solid.massCenter));
        if (!settings.isTrigger && solids == 1 && settings.rotation == NoRotation) only = collider.get();
    }
    if (only) {
        only->form_->inSolid.setIdentity();
        solid.rigid.setCollisionShape(only->form_->shape.get());
        solid.compound.reset();
    } else if (solids > 0) {
        auto compound = std::make_unique<btCompoundShape>(true, solids);
        for (const auto& collider : colliders_) {
            bool takesPart = !collider->IsTrigger() && (collider->IsEnabled() || solid.enabledColliders == 0);
            if (takesPart) compound->addChildShape(collider->form_->inSolid, collider->form_->shape.get());
        }
        solid.rigid.setCollisionShape(compound.get());
        solid.compound = std::move(compound);
    } else {
        solid.rigid.setCollisionShape(Formless());
        solid.compound.reset();
    }
    // A body that moves further than its own size in a step is swept, or it would pass through thin ground.
    btVector3 min, max;
    solid.rigid.getCollisionShape()->getAabb(btTransform::getIdentity(), min, max);
    float thickness = std::min({max.x() - min.x(), max.y() - min.y(), max.z() - min.z()});
    solid.rigid.setCcdMotionThreshold(0.5f * thickness);
    solid.rigid.setCcdSweptSphereRadius(0.3f * thickness);

    solid.rigid.setWorldTransform(PhysicsCore::SolidPose(*this));
    PhysicsCore::ApplyMotionState(*this);
    core_->Enter(*this);
}

void PhysicsBody::SetActive(bool active) {
    if (isActive_ == active) return;
    if (!active) {
        TakeOut();
        for (const auto& collider : colliders_) core_->Forget(*collider);
    }
    isActive_ = active;
    if (isAwake_) active ? core_->awake.push_back(this) : core_->Drop(core_->awake, *this);
    PhysicsCore::ApplyMotionState(*this);
    core_->Enter(*this);
}

void PhysicsBody::SetKind(BodyKind kind) {
    if (settings_.kind == kind) return;
    core_->WakeHeldBy(*this);
    core_->SetAwake(*this, false);
    core_->Leave(*this);
    settings_.kind = kind;
    core_->Enter(*this);
    WakeUp();
}

void PhysicsBody::SetLayer(int layer) {
    if (settings_.layer == layer) return;
    TakeOut();
    settings_.layer = layer;
    core_->Enter(*this);
    // What it lay on may no longer be there for it.
    WakeUp();
}

void PhysicsBody::SetSurface(const Surface& surface) {
    settings_.surface = surface;
    solid_->rigid.setFriction(surface.friction);
    solid_->rigid.setRollingFriction(surface.rollingFriction);
    solid_->rigid.setRestitution(surface.bounce);
}

void PhysicsBody::SetMass(float mass) {
    settings_.mass = mass;
    PhysicsCore::ApplyMotionState(*this);
}

void PhysicsBody::SetUseGravity(bool useGravity) {
    if (settings_.useGravity == useGravity) return;
    settings_.useGravity = useGravity;
    btRigidBody& rigid = solid_->rigid;
    rigid.setFlags(useGravity ? rigid.getFlags() & ~BT_DISABLE_WORLD_GRAVITY
                              : rigid.getFlags() | BT_DISABLE_WORLD_GRAVITY);
    rigid.setGravity(useGravity ? core_->bullet.getGravity() : btVector3(0, 0, 0));
}

Vec3 PhysicsBody::CenterOfMass() const {
    return FromBullet(solid_->rigid.getWorldTransform().getOrigin());
}

void PhysicsBody::SetPose(Vec3 position, const Quat& rotation) {
    if (position == position_ && rotation == rotation_) return;
    if (core_->HasRestingNeighbours(*this)) core_->WakeHeldBy(*this);
    position_ = previousPosition_ = position;
    rotation_ = previousRotation_ = rotation;
    btRigidBody& rigid = solid_->rigid;
    rigid.setWorldTransform(PhysicsCore::SolidPose(*this));
    rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
    core_->isQuiet = false;
    core_->ListMoved(*this);
    if (!solid_->isEntered) return;
    core_->bullet.updateSingleAabb(&rigid);
    if (Kind() != BodyKind::Dynamic) core_->WakeInTheWayOf(*this);
}

void PhysicsBody::SetScale(Vec3 scale) {
    if (settings_.scale == scale) return;
    TakeOut();
    settings_.scale = scale;
    for (const auto& collider : colliders_) collider->form_->shape.reset();
    Reform();
}

void PhysicsBody::MoveTo(Vec3 position) {
    MoveTo(position, solid_->hasMoveRequest ? solid_->requestedRotation : rotation_);
}

void PhysicsBody::MoveTo(Vec3 position, const Quat& rotation) {
    if (!solid_->hasMoveRequest) core_->requests.push_back(this);
    solid_->hasMoveRequest = true;
    solid_->requestedPosition = position;
    solid_->requestedRotation = rotation;
}

Quat PhysicsBody::RotationBetweenSteps(float share) const {
    return glm::slerp(previousRotation_, rotation_, share);
}

Vec3 PhysicsBody::Velocity() const {
    return FromBullet(solid_->rigid.getLinearVelocity());
}

void PhysicsBody::SetVelocity(Vec3 velocity) {
    if (Kind() != BodyKind::Dynamic) return;
    if (IsAsleep() && velocity != Vec3(0)) WakeUp();
    solid_->rigid.setLinearVelocity(ToBullet(velocity));
    solid_->throwLimit = velocity.y;
}

void PhysicsBody::SetAngularVelocity(Vec3 radiansPerSecond) {
    if (Kind() != BodyKind::Dynamic) return;
    if (radiansPerSecond != Vec3(0)) WakeUp();
    solid_->rigid.setAngularVelocity(ToBullet(radiansPerSecond));
}

void PhysicsBody::ApplyImpulse(Vec3 impulse) {
    SetVelocity(Velocity() + impulse / Mass());
}

void PhysicsBody::ApplyImpulse(Vec3 impulse, Vec3 worldPoint) {
    if (Kind() != BodyKind::Dynamic) return;
    WakeUp();
    solid_->rigid.applyImpulse(ToBullet(impulse), ToBullet(worldPoint - CenterOfMass()));
    solid_->throwLimit = Velocity().y;
}

void PhysicsBody::WakeUp() {
    core_->Wake(*this);
}

void PhysicsBody::Sleep() {
    if (Kind() == BodyKind::Dynamic) core_->SetAwake(*this, false);
}

}  // namespace Engine
