/*
 * Drives a small world frame by frame and checks what its components hear, where objects stand and
 * what is left after destruction. Most of the components append a word to one shared string in
 * their callbacks, so a single comparison shows which calls came and in what order. Tests change
 * the tree between calls of Frame, and effects put off to the frame's end show after the next
 * call. Poses and rectangles need no frame, as they are computed when read.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskLoop.h"

namespace Engine {
namespace {

class SceneTest : public testing::Test {
protected:
    // Components start before their first tick, and removal comes after LateUpdate. CheckTree runs
    // last, so a broken tree fails the test in the frame that broke it.
    void Frame() {
        clock.BeginFrame(0.02f);
        world.StartNew();
        while (clock.BeginFixedStep()) world.PhysicsStep();
        loop.Tick();
        world.Update();
        world.LateUpdate();
        world.EndFrame();
        loop.EndFrame();
        world.CheckTree();
    }
    // Declared before world and so destroyed after it: the world's end still calls OnDestroyed,
    // which writes into this string. The clock must likewise outlive the loop and the world.
    std::string heard;
    FrameClock clock;
    TaskLoop loop{clock};
    World world{clock};
    SceneObject& root = world.AddRoot("Root");
};

struct Service {
    std::string name = "service";
};

struct Chatty : Component {
    explicit Chatty(std::string& heard) : heard(heard) {}
    void Construct(Service& service) {
        heard += "inject ";
        (void)service;
    }
    void OnCreated() override { heard += "created "; }
    void OnEnabled() override { heard += "enabled "; }
    void OnStarted() override { heard += "started "; }
    void Update() override { heard += "update "; }
    void OnDisabled() override { heard += "disabled "; }
    void OnDestroyed() override { heard += "destroyed "; }
    std::string& heard;
};

TEST_F(SceneTest, AComponentLivesThroughItsCallbacksInOrder) {
    // Below an inactive parent a component is added without hearing anything, which leaves room to
    // inject its services before OnCreated.
    SceneObject& holder = root.AddInactiveChild("Holder");
    SceneObject& thing = holder.AddChild("Thing");
    thing.Add<Chatty>(heard);
    EXPECT_EQ(heard, "");
    Scope scope([](ScopeBuilder& services) { services.Register<Service>(); });
    thing.InjectAll(scope);
    thing.SetParent(root);
    thing.SetActive(true);  // already on: no callback
    EXPECT_EQ(heard, "inject created enabled ");
    heard.clear();
    Frame();
    root.SetActive(false);
    Frame();
    root.SetActive(true);
    EXPECT_EQ(heard, "started update disabled enabled ");
    heard.clear();
    Ref<SceneObject> handle = thing;
    Ref<Chatty> component = thing.Find<Chatty>();
    // Destroy empties the references at once but leaves the callbacks to the frame's end, with no
    // further update before them.
    thing.Destroy();
    EXPECT_FALSE(handle);
    EXPECT_FALSE(component);
    EXPECT_EQ(heard, "");
    Frame();
    EXPECT_EQ(heard, "disabled destroyed ");
    EXPECT_TRUE(root.FindChild("Thing") == nullptr);
}

struct Bomb : Component {
    explicit Bomb(SceneObject& target) : target(target) {}
    void Update() override {
        target->Destroy();
        Object().Destroy();
        throw std::runtime_error("boom");
    }
    Ref<SceneObject> target;
};

TEST_F(SceneTest, CallbacksMayDestroyAnythingAndFailuresAreSurvived) {
    SceneObject& parent = root.AddChild("Parent");
    SceneObject& child = parent.AddChild("Child");
    // Added before Bomb, so its Update comes first in the tick list and is heard before Bomb
    // destroys the parent.
    child.Add<Chatty>(heard);
    root.AddChild("Bomb").Add<Bomb>(parent);
    LogRecorder log;
    Frame();
    Frame();
    EXPECT_EQ(root.Children().size(), 0u);
    EXPECT_TRUE(log.Contains("'Root/Bomb' failed: runtime_error: boom"));
    EXPECT_EQ(heard, "created enabled started update disabled destroyed ");
}

struct Restless : Component {
    explicit Restless(SceneObject& refuge) : refuge(refuge) {}
    void OnEnabled() override { Object().SetAsLastSibling(); }
    void OnDisabled() override { Object().SetParent(refuge); }
    SceneObject& refuge;
};

TEST_F(SceneTest, ChildrenMayMoveWhileTheirParentIsSwitched) {
    SceneObject& refuge = root.AddInactiveChild("Refuge");
    SceneObject& parent = root.AddInactiveChild("Parent");
    // Movers and listeners alternate, so a walk that lost its place when a sibling moves would
    // skip or repeat a Quiet one.
    for (int i = 0; i < 3; ++i) {
        parent.AddChild("Restless").Add<Restless>(refuge);
        parent.AddChild("Quiet").Add<Chatty>(heard);
    }
    parent.SetActive(true);
    EXPECT_EQ(heard, "created enabled created enabled created enabled ");
    heard.clear();
    parent.SetActive(false);
    EXPECT_EQ(heard, "disabled disabled disabled ");
    EXPECT_EQ(refuge.Children().size(), 3u);
    world.CheckTree();

    // What is destroyed goes, wherever its callbacks would put it.
    refuge.AddChild("Late").Add<Restless>(root);
    refuge.SetActive(true);
    refuge.Destroy();
    Frame();
    // Late's OnDisabled asks for root as its parent, yet it goes with Refuge; Parent alone is
    // left.
    EXPECT_EQ(root.Children().size(), 1u);
}

TEST_F(SceneTest, WorkEndsWithItsObject) {
    SceneObject& thing = root.AddChild("Thing");
    CancellationToken token = thing.DestroyToken();
    // The string is a parameter, not a capture: a coroutine keeps its parameters, while the lambda
    // object holding a capture would be gone after this statement.
    thing.Tasks().Run([](std::string& heard) -> Task<> {
        co_await Frames(2);
        heard += "never";
    }(heard));
    thing.Destroy();
    Frame();
    Frame();
    EXPECT_TRUE(token.IsCancelled());
    EXPECT_EQ(heard, "");
}

struct Worker : Component {
    void OnCreated() override { Run(WorkAsync()); }
    Task<> WorkAsync() {
        Ref<Worker> self = *this;
        co_await Frames(1);
        self->Object().SetName("Done");
    }
};

TEST_F(SceneTest, WorkThatMeetsItsObjectsEndIsNoFault) {
    LogRecorder log;
    SceneObject& thing = root.AddChild("Thing");
    thing.Add<Worker>();
    thing.Destroy();
    Frame();
    EXPECT_EQ(log.Take(), "");
}

TEST_F(SceneTest, ScenesStandSideBySideOrAlone) {
    world.RegisterScene("menu", [](SceneObject& scene) { scene.AddChild("Button"); });
    world.RegisterScene("level", [&](SceneObject& scene) {
        heard += world.FindObject("menu/Button") ? "beside " : "alone ";
        scene.AddChild("Hole");
    });
    auto load = [&](const char* key, bool single) {
        Task<Ref<SceneObject>> task = world.LoadSceneAsync(key, single);
        Frame();
        return task.Result();
    };
    load("menu", false);
    Ref<SceneObject> level = load("level", false);
    // In single mode menu and the first level are removed before the builder runs, so it finds no
    // button and adds "alone".
    Ref<SceneObject> again = load("level", true);
    EXPECT_EQ(heard, "beside alone ");
    EXPECT_FALSE(level);
    EXPECT_TRUE(again);
    EXPECT_FALSE(root.IsDestroyed());
    EXPECT_THROW(world.LoadSceneAsync("nowhere", false).Result(), std::runtime_error);
}

// What came later may use what was there before it, to its very end.
TEST_F(SceneTest, ScenesEndNewestFirst) {
    struct Name : Component {
        Name(std::string& heard, std::string name) : heard(heard), name(std::move(name)) {}
        void OnDestroyed() override { heard += name; }
        std::string& heard;
        std::string name;
    };
    for (const char* key : {"a", "b", "c"})
        world.RegisterScene(key, [&, key](SceneObject& scene) { scene.Add<Name>(heard, key); });
    for (bool single : {false, true}) {
        // The first round loads three scenes side by side, and Clear ends them as "cba". In the
        // second, loading c alone ends b and a first; c itself outlives the comparison.
        for (auto [key, isAlone] : {std::pair{"a", false}, {"b", false}, {"c", single}}) {
            auto task = world.LoadSceneAsync(key, isAlone);
            Frame();
        }
        if (!single) world.Clear();
        heard += ' ';
    }
    EXPECT_EQ(heard, "cba ba ");
}

void ExpectNear(Vec3 a, Vec3 b) {
    EXPECT_NEAR(glm::length(a - b), 0, 1e-3f) << a.x << ' ' << a.y << ' ' << a.z;
}

TEST_F(SceneTest, PosesAreImmediateAndSurviveANewParent) {
    SceneObject& arm = root.AddChild("Arm");
    SceneObject& hand = arm.AddChild("Hand");
    arm.GetTransform().SetLocalPosition({1, 0, 0});
    arm.GetTransform().SetLocalEuler({0, 90, 0});
    arm.GetTransform().SetLocalScale(2);
    hand.GetTransform().SetLocalPosition({0, 0, 1});
    // The hand's (0, 0, 1) is doubled, turned to (2, 0, 0) and moved by the arm's (1, 0, 0). This
    // read also makes the pose current, without which the version would not rise below.
    ExpectNear(hand.GetTransform().Position(), {3, 0, 0});
    uint32_t version = hand.GetTransform().Version();
    arm.GetTransform().SetPosition({0, 5, 0});
    EXPECT_NE(hand.GetTransform().Version(), version);
    hand.GetTransform().SetPosition({0, 5, 0});
    ExpectNear(hand.GetTransform().LocalPosition(), {0, 0, 0});
    // By default SetParent keeps the world pose; with false it keeps the local values, so 90
    // degrees below the arm's 90 make 180.
    hand.SetParent(root);
    ExpectNear(hand.GetTransform().Scale(), Vec3(2));
    ExpectNear(hand.GetTransform().Euler(), {0, 90, 0});
    hand.SetParent(arm, false);
    ExpectNear(hand.GetTransform().Euler(), {0, 180, 0});
}

TEST_F(SceneTest, RectanglesFollowTheirAnchors) {
    SceneObject& canvas = root.AddRectChild("Canvas");
    canvas.Rectangle().SetPivot({0, 0});
    canvas.Rectangle().SetSize({200, 100});
    SceneObject& panel = canvas.AddChild("Panel");
    RectTransform& rect = panel.Rectangle();
    // Spans the canvas's width at half its height. The offsets take 10 from either side and reach
    // from 5 below that line to 15 above it: 180 by 20 at (10, 45).
    rect.SetAnchors({0, 0.5f}, {1, 0.5f});
    rect.SetPivot({0.5f, 0});
    rect.SetOffsets({10, -5}, {-10, 15});
    SceneObject& label = panel.AddChild("Label");
    label.Rectangle().Fill();
    EXPECT_EQ(label.Rectangle().WorldRect(), (Rect{{10, 45}, {180, 20}}));
    canvas.Rectangle().SetSize({400, 300});
    EXPECT_EQ(label.Rectangle().WorldRect(), (Rect{{10, 145}, {380, 20}}));
    // The anchors already span 400, so this stores a size delta of -300 across.
    rect.SetSize({100, 40});
    EXPECT_EQ(rect.Size(), Vec2(100, 40));
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(0, -5));
    label.Rectangle().SetPosition({200, 200, 0});
    ExpectNear(label.GetTransform().Position(), {200, 200, 0});
    canvas.GetTransform().SetLocalScale(0.5f);
    EXPECT_EQ(rect.WorldRect().size, Vec2(50, 20));
}

}  // namespace
}  // namespace Engine
