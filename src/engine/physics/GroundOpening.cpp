#include "engine/physics/GroundOpening.h"

namespace Engine {

namespace {

constexpr int Wedges = 16;
// Taller than any pile, so that nothing in it still stands on the ground.
constexpr float MouthHeight = 12.0f;
constexpr float GroundSize = 1000.0f;
constexpr float CollectorHeight = 20.0f;
constexpr float PlateThickness = 0.5f;

// A closed ring of wedges whose inner side is a polygon that runs now inside, now outside the circle.
std::vector<ColliderSettings> Ring(float innerRadius, float outerRadius, float top, float bottom) {
    float corner = 2 * innerRadius / (1 + std::cos(Pi / Wedges));
    std::vector<ColliderSettings> ring;
    for (int i = 0; i < Wedges; ++i) {
        std::vector<Vec3> points;
        for (int side : {i, i + 1}) {
            float angle = 2 * Pi * static_cast<float>(side) / Wedges;
            Vec3 direction(std::cos(angle), 0, std::sin(angle));
            for (float radius : {corner, outerRadius}) {
                for (float y : {top, bottom}) points.push_back(direction * radius + Vec3(0, y, 0));
            }
        }
        ring.push_back({.shape = PhysicsShape::Hull(points)});
    }
    return ring;
}

}  // namespace

// The plate is moved without speed, so that it acts as ground that stands still: with a moving one, things
// are dragged along instead of falling in. The wall below it does carry speed and takes along what has sunk,
// or the ground would close over it.
struct GroundOpening::Rig {
    Rig(PhysicsWorld& world, const GroundOpeningSettings& settings)
        : settings(settings),
          pull(world.Settings().gravity.y),
          plate(world, {.kind = BodyKind::Static,
                        .position = settings.position,
                        .layer = settings.rigLayer,
                        .surface = {.friction = 0.3f, .rollingFriction = 0}}),
          wall(world, {.kind = BodyKind::Kinematic,
                       .position = settings.position,
                       .layer = settings.rigLayer,
                       .surface = {.friction = 0, .rollingFriction = 0},
                       .isSeenByTriggers = false}),
          sensors(world, {.kind = BodyKind::Kinematic, .position = settings.position}),
          mouth(sensors.AddCollider({.isTrigger = true})),
          collector(sensors.AddCollider({.isTrigger = true})) {
        Fit();
        stepping = world.OnStep.Subscribe([this](float seconds) { Step(seconds); });
    }

    float Depth() const { return std::max(0.6f, 0.8f * settings.radius); }

    void Fit() {
        float radius = settings.radius;
        plate.ReplaceColliders(Ring(radius, radius + 1.5f * settings.largestThing, 0, -PlateThickness));
        wall.ReplaceColliders(Ring(radius, radius + std::max(1.0f, radius / 2),
                                   -0.15f * std::min(radius, 1.5f), -std::max(1.2f, 1.5f * radius)));
        mouth.SetShape(PhysicsShape::Cylinder(radius, MouthHeight + Depth()));
        mouth.SetPlace({0, (MouthHeight - Depth()) / 2, 0}, NoRotation, Vec3(1));
        collector.SetShape(PhysicsShape::Box({GroundSize, CollectorHeight, GroundSize}));
        collector.SetPlace({0, -Depth() - CollectorHeight / 2, 0}, NoRotation, Vec3(1));
        hasChanged = true;
    }

    void Step(float seconds) {
        Vec3 speed = (target - settings.position) / seconds;
        if (target != settings.position) {
            settings.position = target;
            plate.SetPose(target, NoRotation);
            wall.MoveTo(target);
            sensors.MoveTo(target);
            hasChanged = true;
        }
        for (PhysicsCollider* collider : mouth.Inside()) HelpIn(collider->Body(), speed, seconds);
        hasChanged = false;
    }

    // Things that would fit are drawn in a little, or a fast opening passes below them.
    void HelpIn(PhysicsBody& body, Vec3 speed, float seconds) {
        if (body.Kind() != BodyKind::Dynamic || body.Layer() != settings.sinkingLayer) return;
        Vec3 center = body.CenterOfMass();
        bool hasSunk = center.y < settings.position.y;
        if (hasChanged || hasSunk) body.WakeUp();
        if (body.IsAsleep()) return;
        Vec3 offset = center - settings.position;
        if (offset.x * offset.x + offset.z * offset.z > settings.radius * settings.radius) return;
        Vec3 velocity = body.Velocity();
        velocity.y += pull * seconds;
        if (hasSunk) {
            velocity.x += 0.2f * (speed.x - velocity.x);
            velocity.z += 0.2f * (speed.z - velocity.z);
        }
        body.SetVelocity(velocity);
    }

    GroundOpeningSettings settings;
    float pull;
    Vec3 target = settings.position;
    PhysicsBody plate;
    PhysicsBody wall;
    PhysicsBody sensors;
    PhysicsCollider& mouth;
    PhysicsCollider& collector;
    bool hasChanged = true;
    Subscription stepping;
};

GroundOpening::GroundOpening(PhysicsWorld& world, const GroundOpeningSettings& settings)
    : rig_(std::make_unique<Rig>(world, settings)) {}

GroundOpening::~GroundOpening() = default;

Vec3 GroundOpening::Position() const {
    return rig_->settings.position;
}

void GroundOpening::MoveTo(Vec3 position) {
    rig_->target = position;
}

void GroundOpening::SetPosition(Vec3 position) {
    rig_->target = rig_->settings.position = position;
    rig_->plate.SetPose(position, NoRotation);
    rig_->wall.SetPose(position, NoRotation);
    rig_->sensors.SetPose(position, NoRotation);
    rig_->hasChanged = true;
}

float GroundOpening::Radius() const {
    return rig_->settings.radius;
}

void GroundOpening::SetRadius(float radius) {
    if (radius == rig_->settings.radius) return;
    rig_->settings.radius = radius;
    rig_->Fit();
}

float GroundOpening::Depth() const {
    return rig_->Depth();
}

PhysicsCollider& GroundOpening::Mouth() const {
    return rig_->mouth;
}

PhysicsCollider& GroundOpening::Collector() const {
    return rig_->collector;
}

}  // namespace Engine
