#include <gmock/gmock.h>

#include "engine/physics/Collider.h"
#include "quarrow/game/LevelFixture.h"
#include "quarrow/gameplay/hole/CollidersSensorOverlapBox.h"
#include "quarrow/gameplay/hole/TriggerEvent.h"

namespace Features::Level {
namespace {

using enum CollectableType;

struct Listener final : ICollidersSensorListener {
    void OnCollidersUpdated(std::span<Engine::Collider* const> colliders) override {
        ++calls;
        count = colliders.size();
        if (onCall) onCall();
    }
    int calls = 0;
    size_t count = 0;
    std::function<void()> onCall;
};

TEST(CollidersSensorOverlapBox, LooksOnceAPeriodAndTellsWhoIsOnTheList) {
    LevelFixture level({.things = {{EggSmile, {3, 0, 3}}, {EggSmile, {4, 0, 3}}, {EggSmile, {-3, 0, 3}}}});
    Engine::SceneObject& center = level.scene.AddChild("Center");
    center.GetTransform().SetPosition({3.5f, 0, 3});
    auto& sensor = level.scene.Add<CollidersSensorOverlapBox>(
        center, CollidersSensorOverlapBox::Settings{
                    .size = {3, 1, 1}, .filter = {.layers = 1u << LayerConstants::DefaultLayer}});
    Listener once, always;
    once.onCall = [&] { sensor.RemoveListener(once); };
    for (Listener* listener : {&once, &always, &always}) sensor.AddListener(*listener);

    sensor.Tick(1);
    EXPECT_EQ(always.calls, 0) << "it was not started";
    sensor.StartDetect();
    sensor.Tick(0.2f);
    EXPECT_EQ(always.calls, 0);
    sensor.Tick(0.2f);
    EXPECT_EQ(always.calls, 1) << "one that leaves the list must not hide the next";
    EXPECT_EQ(always.count, 2);
    sensor.SetSize({9, 1, 1});
    center.GetTransform().SetPosition({0, 0, 3});
    sensor.Tick(0.4f);
    EXPECT_EQ(always.count, 3);
    EXPECT_EQ(once.calls, 1);
    sensor.StopDetect();
    sensor.Tick(1);
    EXPECT_EQ(always.calls, 2);
}

TEST(TriggerEvent, TellsWhatComesAndGoes) {
    LevelFixture level({.things = {{EggSmile, {3, 0, 3}}}});
    Engine::SceneObject& gate = level.scene.AddChild("Gate");
    gate.GetTransform().SetPosition({3, 0, 3});
    auto& trigger = gate.Add<TriggerEvent>();
    std::vector<std::string> heard;
    Engine::Subscriptions all;
    all += trigger.OnEnter.Subscribe(
        [&](Engine::Collider& other) { heard.push_back("+" + other.Object().Name()); });
    all += trigger.OnExit.Subscribe(
        [&](Engine::Collider& other) { heard.push_back("-" + other.Object().Name()); });
    gate.Add<Engine::BoxCollider>(Engine::Vec3(1), Engine::Vec3(0), true);
    level.Run(0.1f);
    gate.GetTransform().SetPosition({-3, 0, 3});
    level.Run(0.1f);
    EXPECT_THAT(heard, testing::ElementsAre("+EggSmile", "-EggSmile"));
}

}  // namespace
}  // namespace Features::Level
