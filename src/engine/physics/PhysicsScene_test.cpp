/*
 * Plays a small level frame by frame through the real clock, world and physics, and checks that
 * objects and bodies agree. The fixture lays a ground whose top is at height 0, and AddCrate puts
 * boxes with bodies above it. The tests move, scale, switch off or destroy objects, run some
 * frames and compare poses, sleep and trigger events.
 */
#include "engine/physics/PhysicsScene.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskLoop.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace Engine {

namespace {

struct PhysicsSceneTest : testing::Test {
    PhysicsSceneTest() {
        SceneObject& ground = root.AddChild("Ground");
        ground.GetTransform().SetPosition({0, -0.5f, 0});
        ground.Add<BoxCollider>(Vec3(40, 1, 40));
    }
    SceneObject& AddCrate(Vec3 position, const BodySettings& settings = {}) {
        SceneObject& crate = root.AddChild("Crate");
        crate.GetTransform().SetPosition(position);
        crate.Add<RigidBody>(settings);
        crate.Add<BoxCollider>();
        return crate;
    }
    // Keeps the order the physics relies on: components' own fixed step, then the physics step, as
    // often as the clock grants one. World::Update comes after these, so drawn poses lie between
    // the newest ones. A short frame may hold no step at all.
    void Frame(float seconds) {
        clock.BeginFrame(seconds);
        world.StartNew();
        while (clock.BeginFixedStep()) {
            world.PhysicsStep();
            physics.Step(clock.Delta());
        }
        loop.Tick();
        world.Update();
        world.LateUpdate();
        world.EndFrame();
        loop.EndFrame();
    }
    void Run(float seconds) {
        // Rounds to the nearest count, since a quotient of floats can fall just short of a whole
        // number: Run(0.1f) makes 5 frames and Run(2) makes 100.
        for (int i = 0; i < std::lround(seconds / 0.02f); ++i) Frame(0.02f);
    }

    // The order of these members matters: loop and world are built from clock, and physics needs
    // both world and bodies.
    FrameClock clock;
    TaskLoop loop{clock};
    World world{clock};
    PhysicsWorld bodies;
    PhysicsScene& physics = world.AddRoot("Physics").Add<PhysicsScene>(bodies);
    SceneObject& root = world.AddRoot("Level");
};

struct Listener : Component, TriggerListener {
    explicit Listener(std::vector<std::string>& heard) : heard(heard) {}
    void OnTriggerEnter(Collider& other) override { heard.push_back("+" + other.Object().Name()); }
    void OnTriggerExit(Collider& other) override { heard.push_back("-" + other.Object().Name()); }
    std::vector<std::string>& heard;
};

}  // namespace

TEST_F(PhysicsSceneTest, AnObjectFallsSmoothlyAtAnyFrameRate) {
    Transform& crate = AddCrate({0, 8, 0}).GetTransform();
    Frame(0.04f);
    float height = crate.Position().y, shortest = 1, longest = 0;
    for (int i = 0; i < 40; ++i) {
        Frame(0.007f);
        float fall = height - crate.Position().y;
        height = crate.Position().y;
        // Under a steady pull each frame's fall is longer than the last by the same amount. Taking
        // off 30 * 0.007 * 0.007 = 0.00147 per frame passed, about 0.057 in the last one, leaves a
        // nearly constant rest, so the spread between shortest and longest shows only the jerks.
        shortest = std::min(shortest, fall - 30 * 0.007f * 0.007f * static_cast<float>(i));
        longest = std::max(longest, fall - 30 * 0.007f * 0.007f * static_cast<float>(i));
    }
    EXPECT_LT(longest - shortest, 0.01f) << "it moves in jerks";
    Run(2);
    // The ground's top is at 0 and the crate is 1 high, so its middle comes to rest at 0.5.
    EXPECT_NEAR(crate.Position().y, 0.5f, 0.01f);
}

TEST_F(PhysicsSceneTest, ABodyGoesWhereItsObjectIsPutAndKeepsItsSpeedWhenItIsOnlyScaled) {
    SceneObject& moved = AddCrate({0, 0.5f, 0}, {.startAsleep = true});
    SceneObject& scaled = AddCrate({4, 9, 0});
    SceneObject& twin = AddCrate({8, 9, 0});
    // Moves the ground and all crates along with their parent, so the sleeping crate must turn up
    // at z = 3 without being woken.
    root.GetTransform().SetPosition({0, 0, 3});
    for (int i = 0; i < 20; ++i) {
        // Grows from 0 to 0.06 * 19 = 1.14, the width checked below. The twin falls from the same
        // height unscaled, so equal heights show that changing the scale each frame costs no
        // speed.
        scaled.GetTransform().SetLocalScale(0.06f * static_cast<float>(i));
        Frame(0.013f);
    }
    EXPECT_LT(glm::distance(moved.Get<RigidBody>()->Position(), Vec3(0, 0.5f, 3)), 1e-4f);
    EXPECT_TRUE(moved.Get<RigidBody>()->IsAsleep());
    EXPECT_EQ(scaled.Get<RigidBody>()->Position().y, twin.Get<RigidBody>()->Position().y);
    EXPECT_NEAR(scaled.Get<Collider>().WorldBounds().Size().x, 1.14f, 0.001f);

    // The other way round: the last call counts.
    moved.Get<RigidBody>()->SetPose({1, 2, 3}, NoRotation);
    // The twin was falling until now. Put in the air and then sent to sleep, it must hang exactly
    // there, hence the comparison without a tolerance.
    twin.GetTransform().SetPosition({8, 5, 8});
    twin.Get<RigidBody>()->Sleep();
    Frame(0.02f);
    EXPECT_LT(glm::distance(moved.GetTransform().Position(), Vec3(1, 2, 3)), 1e-5f);
    EXPECT_EQ(twin.GetTransform().Position(), Vec3(8, 5, 8));
}

TEST_F(PhysicsSceneTest, CollidersBelongToTheNearestBodyWhicheverCameFirst) {
    SceneObject& table = root.AddChild("Table");
    SceneObject& leg = table.AddChild("Leg");
    leg.GetTransform().SetLocalPosition({1, 0, 0});
    leg.GetTransform().SetLocalScale(2);
    auto& first = leg.Add<BoxCollider>();
    // No body stands above the leg yet. Adding one to the table afterwards must take this collider
    // over, just as it takes the one added later.
    EXPECT_EQ(first.AttachedBody(), nullptr);
    auto& body = table.Add<RigidBody>(BodySettings{.startAsleep = true});
    auto& second = table.Add<SphereCollider>(0.5f);
    EXPECT_EQ(first.AttachedBody(), &body);
    EXPECT_EQ(second.AttachedBody(), &body);
    table.GetTransform().SetPose({0, 5, 0}, FromEuler({0, 90, 0}));
    // A quarter turn about y takes the leg's offset from (1, 0, 0) to (0, 0, -1), which added to
    // the table's place gives (0, 5, -1).
    EXPECT_LT(glm::distance(first.WorldBounds().Center(), Vec3(0, 5, -1)), 0.001f);
    EXPECT_NEAR(first.WorldBounds().Size().y, 2, 0.001f);

    leg.Destroy();
    world.EndFrame();
    EXPECT_EQ(body->Colliders().size(), 1u);
    // An inactive object has a place too.
    table.SetActive(false);
    EXPECT_LT(glm::distance(second.ClosestPoint({0, 9, 0}), Vec3(0, 5.5f, 0)), 0.01f);
    // The ray would end at y = 4, well past the sphere's top at 5.5 and short of the ground, so a
    // miss means that the inactive collider is out of queries.
    EXPECT_FALSE(physics.Bodies().RayCast({0, 9, 0}, {0, -1, 0}, 5));
}

TEST_F(PhysicsSceneTest, AnObjectSwitchedOffLeavesTheWorldAndComesBackAsItWas) {
    SceneObject& asleep = AddCrate({0, 4, 0}, {.startAsleep = true});
    SceneObject& falling = AddCrate({3, 4, 0});
    for (SceneObject* crate : {&asleep, &falling}) crate->SetActive(false);
    Run(0.5f);
    // Half a second without any fall, compared exactly: a body switched off is not stepped at all.
    EXPECT_EQ(falling.GetTransform().Position().y, 4);
    EXPECT_EQ(physics.Bodies().AwakeCount(), 0);
    // Settings made meanwhile hold.
    falling.Get<RigidBody>()->SetVelocity({0, -3, 0});
    for (SceneObject* crate : {&asleep, &falling}) crate->SetActive(true);
    Run(0.1f);
    EXPECT_EQ(asleep.GetTransform().Position().y, 4);
    // The speed of 3 set while it was off covers 0.3 in 0.1 seconds, from 4 to 3.7, and gravity
    // adds the rest. The other crate still hangs at 4, as it was asleep before.
    EXPECT_LT(falling.GetTransform().Position().y, 3.7f);
}

TEST_F(PhysicsSceneTest, ListenersOnTheTriggersOwnObjectHear) {
    std::vector<std::string> heard;
    SceneObject& gate = root.AddChild("Gate");
    // Reaches from -1 to 1 in x and from 0 to 2 in y, so it holds the crate; moved to x = 5 it
    // begins at 4 and is clear of it. The crate sleeps, so resting bodies must be noticed too.
    gate.Add<BoxCollider>(Vec3(2), Vec3(0, 1, 0), true);
    auto& listener = gate.Add<Listener>(heard);
    SceneObject& crate = AddCrate({0, 0.5f, 0}, {.startAsleep = true});
    Run(0.1f);
    EXPECT_THAT(heard, ElementsAre("+Crate"));
    gate.GetTransform().SetPosition({5, 0, 0});
    Run(0.1f);
    EXPECT_THAT(heard, ElementsAre("+Crate", "-Crate"));

    heard.clear();
    listener.SetEnabled(false);
    gate.GetTransform().SetPosition({0, 0, 0});
    Run(0.1f);
    EXPECT_THAT(heard, IsEmpty());
    // Goes while the gate still surrounds it, so the steps that follow must cope with a touched
    // collider that has disappeared.
    crate.Destroy();
    Run(0.1f);
    world.CheckTree();
}

TEST_F(PhysicsSceneTest, TheLayerOfACollidersObjectIsItsBodysLayer) {
    SceneObject& crate = AddCrate({0, 0.5f, 0}, {.startAsleep = true});
    crate.SetLayer(7);
    EXPECT_EQ(crate.Get<RigidBody>()->Layer(), 7);
    // A new layer can change what the body collides with, so setting it must wake the crate.
    EXPECT_FALSE(crate.Get<RigidBody>()->IsAsleep());
}

}  // namespace Engine
