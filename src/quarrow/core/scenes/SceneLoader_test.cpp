/*
 * Checks that a switch which had to wait keeps the scene if it is the one wanted, while a call
 * that finds the gate free reloads it. Scene builders and completion callbacks write to one
 * string, so their order can be compared. The run helper steps clock, task loop and world by hand.
 */
#include "quarrow/core/scenes/SceneLoader.h"

#include <gtest/gtest.h>

namespace Infrastructure {
namespace {

struct NoBootLoader final : IBootLoader {
    void LoadBootScene() override {}
    void GiveUp(std::exception_ptr) override {}
};

TEST(SceneLoader, WhoeverWaitedForTheSameSceneTakesItAsItIs) {
    Engine::FrameClock clock;
    Engine::TaskLoop loop(clock);
    Engine::Scope root([](Engine::ScopeBuilder&) {});
    Engine::World world(clock);
    NoBootLoader boot;
    SceneLoader loader(world, root, boot);
    std::string heard;
    for (const char* name : {SceneNames::Meta, SceneNames::Game}) {
        world.RegisterScene(name, [&heard, name](Engine::SceneObject& scene) {
            heard += std::string(name) + " ";
            scene.Add<SceneScope>([](Engine::ScopeBuilder&, Engine::SceneObject&) {});
        });
    }
    auto load = [&](const char* name) {
        return loader.SwitchAdditiveScene(name, {}, [&heard] { heard += "complete "; });
    };
    auto run = [&] {
        for (int i = 0; i < 20; ++i) {
            clock.BeginFrame(0.02f);
            loop.Tick();
            world.EndFrame();
        }
    };

    // The first takes the gate and the others queue: the second finds 2_game active and returns
    // without a callback, the third replaces it.
    auto first = load(SceneNames::Game), second = load(SceneNames::Game), other = load(SceneNames::Meta);
    run();
    EXPECT_EQ(first.Result() + second.Result() + other.Result(), "2_game2_game1_meta");
    EXPECT_EQ(heard, "2_game complete 1_meta complete ");
    // A call that doesn't have to wait gets a new copy.
    heard.clear();
    auto again = load(SceneNames::Meta);
    run();
    EXPECT_EQ(heard, "1_meta complete ");
    EXPECT_EQ(loader.GetActiveSceneName(), again.Result());
}

}  // namespace
}  // namespace Infrastructure
