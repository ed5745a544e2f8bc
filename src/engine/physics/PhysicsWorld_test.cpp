/*
 * Exercises a world through its public calls: falling and resting, waking, pushing, triggers,
 * queries, and the lifetime and repeatability of its bodies. The fixture keeps one world and a
 * list of bodies whose first entry is a static slab with its top at y = 0. Tests add bodies to
 * that list, step the world with Run, which follows each step with its trigger events, and then
 * look at poses and sleep states. Two tests stand apart: one destroys a world of its own before
 * its body, the other compares two whole TableTrial runs byte for byte.
 */
#include "engine/physics/PhysicsWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstring>

#include "engine/physics/TableTrial.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace Engine {

namespace {

struct PhysicsWorldTest : testing::Test {
    // The box is 1 thick and centred at -0.5, so its top is at y = 0, and it reaches 20 to each
    // side in x and z. It has to stay the first entry of `bodies`, because resize(1) clears a test
    // down to it.
    PhysicsWorldTest() { Add({.kind = BodyKind::Static}, PhysicsShape::Box({40, 1, 40}), {0, -0.5f, 0}); }

    // `place` is where the collider sits within the body, not where the body stands. The reference
    // outlives growth of the list, which holds pointers, but not the removal of its entry.
    PhysicsBody& Add(BodySettings settings, const PhysicsShape& shape, Vec3 place = Vec3(0)) {
        bodies.push_back(std::make_unique<PhysicsBody>(world, settings));
        bodies.back()->AddCollider({.shape = shape, .position = place});
        return *bodies.back();
    }
    // A crate is a unit cube, so one at y = 0.5 stands exactly on the slab. Asleep by default, it
    // stays where it is put, even in the air.
    PhysicsBody& AddCrate(Vec3 position, bool startAsleep = true) {
        return Add({.position = position, .startAsleep = startAsleep}, PhysicsShape::Box(Vec3(1)));
    }
    void Run(float seconds) {
        // Rounded rather than cut off, since a float quotient can land just below a whole number
        // and lose a step; 0.1 s has to give 5.
        for (int i = 0; i < std::lround(seconds / 0.02f); ++i) {
            world.Simulate(0.02f);
            world.TellTriggers();
        }
    }

    PhysicsLayers layers;
    PhysicsWorld world;
    // Declared after the world, so the bodies are destroyed before it.
    std::vector<std::unique_ptr<PhysicsBody>> bodies;
};

}  // namespace

TEST_F(PhysicsWorldTest, AnUntouchedBodyHangsInTheAirUntilItIsWokenAndRestsAgainOnTheGround) {
    PhysicsBody& crate = AddCrate({0, 3, 0});
    Run(1);
    EXPECT_EQ(crate.Position(), Vec3(0, 3, 0));
    EXPECT_THAT(world.MovedBodies(), IsEmpty());

    crate.WakeUp();
    Run(0.1f);
    // Five steps of gravity 30 give a speed of about 3 downwards. The crate has 2.5 to fall, which
    // takes some 0.4 s, so it is still in the air here.
    EXPECT_LT(crate.Velocity().y, -2);
    Run(2);
    EXPECT_NEAR(crate.Position().y, 0.5f, 0.01f);
    EXPECT_TRUE(crate.IsAsleep());
    EXPECT_EQ(crate.Kind(), BodyKind::Dynamic);
    EXPECT_EQ(world.AwakeCount(), 0);
}

TEST_F(PhysicsWorldTest, APileFallsWhenItsFootGoesHoweverThatHappens) {
    // Each way takes the lowest crate from under the others. After the first one the reference to
    // the foot is dead, so the checks below look only at the other crates.
    const std::pair<const char*, std::function<void(PhysicsBody&)>> ways[] = {
        {"destroyed",
         [&](PhysicsBody& foot) { std::erase_if(bodies, [&](auto& item) { return item.get() == &foot; }); }},
        {"switched off", [](PhysicsBody& foot) { foot.Colliders()[0]->SetEnabled(false); }},
        {"put elsewhere", [](PhysicsBody& foot) { foot.SetPose({9, 0.5f, 9}, NoRotation); }},
        {"moved as a kinematic body",
         [](PhysicsBody& foot) {
             foot.SetKind(BodyKind::Kinematic);
             foot.MoveTo({9, 0.5f, 9});
         }},
        {"pushed away", [](PhysicsBody& foot) { foot.SetVelocity({15, 0, 0}); }},
    };
    for (const auto& [name, remove] : ways) {
        // Unsettled crates start asleep and have never been stepped against each other; settled
        // ones start awake and come to rest by themselves. Both kinds have to notice that their
        // support is gone.
        for (bool hasSettled : {false, true}) {
            SCOPED_TRACE(name);
            PhysicsBody& foot = AddCrate({0, 0.5f, 0}, !hasSettled);
            PhysicsBody& middle = AddCrate({0.1f, 1.5f, 0}, !hasSettled);
            PhysicsBody& top = AddCrate({0, 2.5f, 0.1f}, !hasSettled);
            // Stands 0.01 beside the foot without touching it, and has to keep its height whatever
            // happens to the pile.
            PhysicsBody& neighbour = AddCrate({-1.01f, 0.5f, 0});
            Run(2);
            EXPECT_EQ(world.AwakeCount(), 0);
            remove(foot);
            Run(7);
            // Middle and top began at 1.5 and 2.5, so each has to sink by at least 0.4.
            EXPECT_LT(middle.Position().y, 1.1f);
            EXPECT_LT(top.Position().y, 2.1f);
            EXPECT_EQ(world.AwakeCount(), 0);
            EXPECT_NEAR(neighbour.Position().y, 0.5f, 0.01f);
            bodies.resize(1);
        }
    }
}

TEST_F(PhysicsWorldTest, AHardHitWakesAndALightTouchDoesNot) {
    PhysicsBody& target = AddCrate({0, 0.5f, 0});
    PhysicsBody& thrown = AddCrate({-3, 0.5f, 0});
    // The thrown crate was added asleep, so setting its velocity also has to wake it. It has a gap
    // of 2 to cross before it hits.
    thrown.SetVelocity({8, 0, 0});
    Run(1.5f);
    EXPECT_GT(target.Position().x, 0.1f);

    PhysicsBody& other = AddCrate({0, 0.5f, 8});
    // Falls only 0.002 and lands at about 0.35, the root of 2 * 30 * 0.002. The crate below must
    // not stir at all, hence the exact comparison.
    AddCrate({0, 1.502f, 8}, false);
    Run(1.5f);
    EXPECT_EQ(other.Position(), Vec3(0, 0.5f, 8));
}

TEST_F(PhysicsWorldTest, AKinematicBodyPushesWhatRestsInItsWay) {
    PhysicsBody& crate = AddCrate({0, 0.5f, 0});
    PhysicsBody& pusher =
        Add({.kind = BodyKind::Kinematic, .position = {-3, 0.5f, 0}}, PhysicsShape::Box(Vec3(1)));
    // One step for each request: 100 moves of 0.05 take the pusher from -3 to 2, at a speed of
    // 2.5.
    for (int i = 0; i < 100; ++i) {
        pusher.MoveTo(pusher.Position() + Vec3(0.05f, 0, 0));
        Run(0.02f);
    }
    EXPECT_NEAR(pusher.Position().x, 2, 0.001f);
    // The pusher's front ends at 2.5, so a crate ahead of it has its centre near 3; 0.1 is left as
    // slack.
    EXPECT_GT(crate.Position().x, 2.9f);
    Run(1);
    EXPECT_EQ(world.AwakeCount(), 0);
}

TEST_F(PhysicsWorldTest, SmallThingsDroppedFromHighStayOnAThinTable) {
    // The slab of the fixture is 1 thick and would hide the problem. The new one is 0.3 thick,
    // with its top again at y = 0.
    bodies.clear();
    Add({.kind = BodyKind::Static}, PhysicsShape::Box({40, 0.3f, 40}), {0, -0.15f, 0});
    // Ten to a row, from 6 to 13.67 high. Without damping even the lowest lands at about 19, which
    // is 0.38 in a step and more than the table is thick.
    for (int i = 0; i < 60; ++i) {
        float x = static_cast<float>(i % 10), z = static_cast<float>(i / 10);
        Add({.position = {x, 6 + 0.13f * static_cast<float>(i), z}, .scale = Vec3(0.3f), .mass = 0.1f},
            TableTrial::MakeForm(static_cast<TableTrial::Form>(i % TableTrial::Forms)));
    }
    Run(8);
    for (auto& body : bodies) EXPECT_GT(body->Position().y, -0.05f);
    EXPECT_EQ(world.AwakeCount(), 0);
}

TEST_F(PhysicsWorldTest, AHeavyThingThatRollsOverLightOnesDoesNotPressThemThroughTheGround) {
    // The small things grow from 0.2 in the first run to 0.53 in the last.
    for (int run = 0; run < 12; ++run) {
        bodies.resize(1);
        for (int i = 0; i < 24; ++i) {
            Add({.position = {0.4f * static_cast<float>(i), 0, 0.2f * static_cast<float>(i % 5 - 2)},
                 .scale = Vec3(0.2f + 0.03f * static_cast<float>(run)),
                 .mass = 0.08f,
                 .startAsleep = true},
                TableTrial::MakeForm(static_cast<TableTrial::Form>(i % TableTrial::Forms)));
        }
        PhysicsBody& ball = Add({.position = {-3, 0, 0}, .scale = Vec3(3), .mass = 9},
                                TableTrial::MakeForm(TableTrial::Form::Ball));
        for (int i = 0; i < 100; ++i) {
            // Holding x at 6 carries the ball 12 along, over nearly the whole row, however much
            // the things brake it. Its fall is left to the world, except in step 20, where it is
            // thrown up to come down on them.
            ball.SetVelocity({6, i == 20 ? 2 : ball.Velocity().y, 0});
            Run(0.02f);
        }
        Run(1);
        for (auto& body : bodies) EXPECT_GT(body->Position().y, -0.3f);
    }
}

TEST_F(PhysicsWorldTest, ATriggerTellsOfEachColliderOnce) {
    PhysicsBody& sensor =
        Add({.kind = BodyKind::Kinematic, .position = {-10, 0, 0}}, PhysicsShape::Sphere(0.1f));
    // The body also has a small solid collider, so one body carries both kinds. At x = -10 the
    // trigger's radius of 1.5 reaches none of the things below.
    PhysicsCollider& trigger =
        sensor.AddCollider({.shape = PhysicsShape::Cylinder(1.5f, 6), .isTrigger = true});
    std::vector<std::string> heard;
    // The owner pointer carries a C string here, so every collider that reaches a handler needs
    // one.
    auto name = [](PhysicsCollider& other) { return std::string(static_cast<const char*>(other.Owner())); };
    Subscription entered =
        trigger.OnEnter.Subscribe([&](PhysicsCollider& other) { heard.push_back("+" + name(other)); });
    Subscription exited =
        trigger.OnExit.Subscribe([&](PhysicsCollider& other) { heard.push_back("-" + name(other)); });

    auto add = [&](BodySettings settings, std::vector<const char*> names) -> PhysicsBody& {
        bodies.push_back(std::make_unique<PhysicsBody>(world, settings));
        for (const char* owner : names) {
            bodies.back()->AddCollider(
                {.shape = PhysicsShape::Box(Vec3(0.5f)), .owner = const_cast<char*>(owner)});
        }
        return *bodies.back();
    };
    add({.kind = BodyKind::Static, .position = {0, 0.25f, 0}}, {"scenery"});
    add({.position = {0, 0.25f, 0.6f}, .layer = 5, .startAsleep = true}, {"asleep"});
    // Two colliders in the same place on one body are still told of one by one.
    PhysicsBody& twofold = add({.position = {0, 0.25f, -0.6f}, .startAsleep = true}, {"left", "right"});
    add({.kind = BodyKind::Kinematic, .position = {0.6f, 0.25f, 0}}, {"kinematic"});
    add({.position = {9, 0.25f, 0}, .startAsleep = true}, {"far"});
    Run(0.1f);
    EXPECT_THAT(heard, IsEmpty());

    sensor.SetPose({0, 0, 0}, NoRotation);
    Run(0.1f);
    // The static scenery is within reach but is not reported. The rest come in the order in which
    // they were added, sleeping or not.
    EXPECT_THAT(heard, ElementsAre("+asleep", "+left", "+right", "+kinematic"));

    // What is switched off or destroyed raises no event.
    heard.clear();
    twofold.Colliders()[0]->SetEnabled(false);
    // Entry 3 is the sleeping one, after the slab, the sensor and the scenery.
    bodies.erase(bodies.begin() + 3);
    sensor.SetPose({-10, 0, 0}, NoRotation);
    Run(0.1f);
    EXPECT_THAT(heard, ElementsAre("-right", "-kinematic"));
}

TEST_F(PhysicsWorldTest, ASwallowedThingIsToldOfOnceThoughBothItsCollidersTouch) {
    PhysicsBody& sensor = Add({.kind = BodyKind::Static, .position = {0, 3, 0}}, PhysicsShape::Sphere(0.1f));
    PhysicsCollider& trigger = sensor.AddCollider({.shape = PhysicsShape::Box(Vec3(2)), .isTrigger = true});
    auto thing =
        std::make_unique<PhysicsBody>(world, BodySettings{.position = {0, 3, 0}, .startAsleep = true});
    thing->ReplaceColliders(std::array<ColliderSettings, 2>{});
    auto second =
        std::make_unique<PhysicsBody>(world, BodySettings{.position = {0, 3, 0.5f}, .startAsleep = true});
    second->AddCollider({});
    int bites = 0;
    // `thing` has to be reported first: the handler then switches off both its colliders and
    // destroys the other body, which lies in the trigger too. Any further event would make the
    // count 2.
    Subscription bite = trigger.OnEnter.Subscribe([&](PhysicsCollider& other) {
        ++bites;
        for (const auto& collider : other.Body().Colliders()) collider->SetEnabled(false);
        second.reset();  // nor of what a handler destroys
    });
    Run(0.1f);
    EXPECT_EQ(bites, 1);
}

TEST_F(PhysicsWorldTest, QueriesFindWhatRestsAndWhatATurnedColliderReallyCovers) {
    PhysicsBody& post = Add({.position = {0, 0, 4}, .layer = 3, .startAsleep = true},
                            PhysicsShape::Cylinder(0.5f, 2), {0, 1, 0});
    PhysicsBody& plank = Add({.position = {5, 1, 0}, .rotation = FromEuler({0, 45, 0}), .startAsleep = true},
                             PhysicsShape::Box({4, 0.2f, 0.2f}));
    PhysicsCollider& trigger =
        plank.AddCollider({.shape = PhysicsShape::Box(Vec3(1)), .position = {0, 3, 0}, .isTrigger = true});

    // The direction has length 2, yet the distance is in world units: from z = -5 to the post's
    // near side at 3.5.
    auto hit = world.RayCast({0, 1, -5}, {0, 0, 2}, 20);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, post.Colliders()[0].get());
    EXPECT_NEAR(hit->distance, 8.5f, 0.02f);
    EXPECT_NEAR(hit->normal.z, -1, 0.01f);
    EXPECT_FALSE(world.RayCast({0, 1, -5}, {0, 0, 1}, 20, {.layers = ~(1u << 3)}));
    EXPECT_FALSE(world.RayCast({0, 1, -5}, {0, 0, 1}, 8));
    EXPECT_FALSE(world.RayCast({5, 4, -5}, {0, 0, 1}, 20));
    EXPECT_EQ(world.RayCast({5, 4, -5}, {0, 0, 1}, 20, {.findTriggers = true})->collider, &trigger);

    // The box around the plank covers this place, the plank itself does not.
    std::vector<PhysicsCollider*> found;
    // Lies 1.41 from the plank's middle, square to its length, while the upright box around it
    // reaches 1.48 along x and z.
    world.FindTouching(PhysicsShape::Sphere(0.3f), {6, 1, 1}, NoRotation, {}, found);
    EXPECT_THAT(found, IsEmpty());
    // Spans 0.2 to 3.8 in height: clear of the slab, but into the trigger, which begins at 3.5.
    world.FindTouching(PhysicsShape::Box({8, 3.6f, 8}), {2, 2, 2}, NoRotation, {.findTriggers = true}, found);
    EXPECT_THAT(found, ElementsAre(post.Colliders()[0].get(), plank.Colliders()[0].get(), &trigger));

    Bounds bounds = plank.Colliders()[0]->WorldBounds();
    // At 45 degrees both length and width count towards x: (4 + 0.2) * 0.707 is about 2.97.
    EXPECT_NEAR(bounds.Size().x, 4.2f * std::sqrt(0.5f), 0.01f);
    Vec3 nearest = post.Colliders()[0]->ClosestPoint({3, 1, 4});
    EXPECT_LT(glm::distance(nearest, Vec3(0.5f, 1, 4)), 0.01f);
    // A point inside the collider is its own closest point.
    EXPECT_EQ(post.Colliders()[0]->ClosestPoint({0.1f, 1, 4}), Vec3(0.1f, 1, 4));
    EXPECT_LT(glm::distance(bodies[0]->Colliders()[0]->ClosestPoint({3, 2, 30}), Vec3(3, 0, 20)), 0.001f);
}

TEST_F(PhysicsWorldTest, TallThingsBalanceOnTheirMiddleNotOnTheirFoot) {
    PhysicsBody& bottle =
        Add({.position = {0, 0, 0}, .scale = Vec3(2)}, TableTrial::MakeForm(TableTrial::Form::Bottle));
    EXPECT_NEAR(bottle.CenterOfMass().y, 0.8f, 0.1f);
    bottle.ApplyImpulse({1.2f, 0, 0}, {0, 2, 0});
    Run(3);
    // Upright, the centre of mass is near 0.8; lying down, it is about as high as the bottle's
    // radius, at most 0.34. So 0.5 tells the two apart.
    EXPECT_LT(bottle.CenterOfMass().y, 0.5f) << "it stands again like a tumbler";
}

TEST_F(PhysicsWorldTest, BodiesMayOutliveTheirWorld) {
    auto gone = std::make_unique<PhysicsWorld>();
    PhysicsBody body(*gone, {});
    body.AddCollider({});
    gone.reset();
    body.SetPose({1, 2, 3}, NoRotation);
    EXPECT_EQ(body.Position(), Vec3(1, 2, 3));
}

TEST(PhysicsRepeatTest, TheSameSeedGivesTheSameBits) {
    // Stays allocated during the second trial, so that an order that hangs on pointer values would
    // show up as a difference.
    std::vector<std::unique_ptr<char[]>> litter;  // other addresses the second time
    std::vector<Vec3> results[2];
    for (auto& result : results) {
        TableTrial trial({.seed = 5, .things = 150, .openingRadius = 1.2f});
        trial.Sweep();
        for (auto& thing : trial.things) result.push_back(thing.body->Position());
        for (size_t size = 16; size < 4000; size += 48) litter.push_back(std::make_unique<char[]>(size));
    }
    // Compares bytes, so even 0 and -0 would count as different.
    EXPECT_EQ(std::memcmp(results[0].data(), results[1].data(), results[0].size() * sizeof(Vec3)), 0);
}

}  // namespace Engine
