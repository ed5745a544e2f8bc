/*
 * Tries a composition by simulating it. The constructor rebuilds the table's colliders as static
 * bodies and keeps the visible floor for questions about the edge. LayDown first judges the things
 * where they were put, then lets them settle and judges where they ended, and throws after either
 * stage if there are mistakes. Only things that moved noticeably get a new place.
 */
#include "levels/TableTest.h"

#include "quarrow/gameplay/table/LayerConstants.h"

namespace Levels {

using namespace Engine;
using Features::Level::LayerConstants;
using namespace Features::LevelConfiguration;

namespace {

constexpr float Step = 0.02f;
constexpr float LongestFall = 12;        // seconds
constexpr float LeastPush = 0.05f;       // that counts
constexpr float FarthestPush = 1;        // that a heap may give its neighbours
constexpr float OverlapAllowed = 0.03f;  // of its size

// Whatever lies on the table touches its floor, which must not count as an overlap. The borders
// stay in.
QueryFilter NotTheFloor() {
    return {.layers = ~(1u << LayerConstants::TableLayer)};
}

// As one sees it: colliders may reach over.
Floor FloorOf(const LevelTableDto& table) {
    std::vector<Rect> parts;
    for (const TableElementData& element : table.jsonObject.elementData) {
        // An element's position is its middle: one of 14 by 8 at the origin starts at [-7, -4].
        Vec3 size = element.localScale.ToVector3(), corner = element.localPosition.ToVector3() - size / 2.0f;
        if (element.type == LevelTableElementType::TopPlane)
            parts.push_back({{corner.x, corner.z}, {size.x, size.z}});
    }
    return Floor(parts);
}

std::string Name(const Placed& thing) {
    return fmt::format("{} at [{:.1f}, {:.1f}]", thing.kind->Name(), thing.position.x, thing.position.z);
}

}  // namespace

TableTest::TableTest(const LevelTableDto& table)
    : world_(LayerConstants::MakeLayers()), floor_(FloorOf(table)) {
    for (const TableColliderData& box : table.jsonObject.colliderData) {
        // Position, turn and scale go to the body, size and centre to its collider, because a
        // box's size is given in units of its scale.
        auto& body = *scenery_.emplace_back(
            std::make_unique<PhysicsBody>(world_, BodySettings{.kind = BodyKind::Static,
                                                               .position = box.localPosition.ToVector3(),
                                                               .rotation = box.localRotation.ToQuaternion(),
                                                               .scale = box.localScale.ToVector3(),
                                                               .layer = box.layer}));
        body.AddCollider(
            {.shape = PhysicsShape::Box(box.size.ToVector3()), .position = box.center.ToVector3()});
    }
}

void TableTest::LayDown(std::vector<Placed>& things, Bake::Mistakes& mistakes) {
    std::vector<std::unique_ptr<PhysicsBody>> bodies;
    std::vector<PhysicsCollider*> touched;
    // Each thing is tested before its own body is added, so it can't find itself, and a pair of
    // lying things is reported once, by the later of the two.
    for (const Placed& thing : things) {
        Quat rotation = FromEuler(thing.rotation);
        if (!thing.isDropped && !floor_.Holds({thing.position.x, thing.position.z}))
            mistakes.Add(Name(thing) + " lies beside the table");
        if (!thing.isDropped) {
            // The shape drawn in towards its middle to 0.94 of its size. A box 1 wide thus reaches
            // 0.47 instead of 0.5 to each side and may lie 0.03 deep in a neighbour.
            std::vector<Vec3> core;
            Vec3 middle = thing.kind->shape.Center();
            for (Vec3 point : thing.kind->shape.Points())
                core.push_back((middle + (point - middle) * (1 - 2 * OverlapAllowed)) * thing.kind->scale);
            world_.FindTouching(PhysicsShape::Hull(core), thing.position, rotation, NotTheFloor(), touched);
            for (PhysicsCollider* other : touched) {
                auto* otherThing = static_cast<const Placed*>(other->Owner());
                mistakes.Add(fmt::format("{} overlaps {}", Name(thing),
                                         otherThing ? Name(*otherThing) : "the border"));
            }
        }
        auto& body = *bodies.emplace_back(std::make_unique<PhysicsBody>(
            world_, BodySettings{.position = thing.position,
                                 .rotation = rotation,
                                 .scale = Vec3(thing.kind->scale),
                                 .mass = thing.kind->scale * thing.kind->scale}));
        // The owner points into `things`, which must not grow or shrink while the bodies exist. A
        // collider without one belongs to the table's border.
        body.AddCollider({.shape = thing.kind->shape, .owner = const_cast<Placed*>(&thing)});
    }

    // Thrown before the simulation, so that things pushed apart by an overlap don't bring further
    // complaints.
    mistakes.Throw();

    float time = 0;
    // At most about 600 steps; what is still awake then is reported below.
    while (world_.AwakeCount() > 0 && time < LongestFall) {
        world_.Simulate(Step);
        time += Step;
    }
    // Bodies were added one per thing, so the indexes agree. The messages name the place where a
    // thing was put, since its position is changed last.
    for (size_t i = 0; i < things.size(); ++i) {
        Placed& thing = things[i];
        const PhysicsBody& body = *bodies[i];
        if (!body.IsAsleep()) mistakes.Add(Name(thing) + " never comes to rest");
        if (!floor_.Holds({body.Position().x, body.Position().z}) || body.Position().y < -1)
            mistakes.Add(Name(thing) + " falls off the table");
        float way = glm::distance(thing.position, body.Position());
        if (!thing.isDropped && way > FarthestPush) mistakes.Add(Name(thing) + " does not lie still");
        // Keeps the place and turn as they were written when a thing has merely settled. Only the
        // distance counts, so one that turned on the spot keeps its old turn too.
        if (way < LeastPush) continue;
        thing.position = body.Position();
        thing.rotation = ToEuler(body.Rotation());
    }
    mistakes.Throw();
}

}  // namespace Levels
