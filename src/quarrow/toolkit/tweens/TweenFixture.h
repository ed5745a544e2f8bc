// A world with a running tween service, for tests and benchmarks.
#pragma once

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

struct TweenFixture {
    TweenFixture() {
        // With this maxDeltaTime a test's frames of up to 1 s count in full.
        configs.Get<BroTweenConfig>().ReplaceData(
            R"({"buttonBounce": {"curve": [[0, 1], [0.5, 2], [1, 1]], "duration": 0.2, "callbackDelay": 0.1}, "maxDeltaTime": 1})");
        tweens.Construct(configs, random);
        tweens.Initialize();
    }
    ~TweenFixture() { tweens.Deinitialize(); }

    // The clock goes first, as the tick and the updates read their time from it.
    void Frame(float seconds) {
        clock.BeginFrame(seconds);
        world.StartNew();
        tweens.Tick();
        world.Update();
        world.LateUpdate();
        world.EndFrame();
    }
    // Game time moves a tenth of a second a frame at most.
    void Pass(float seconds) {
        // A sixteenth is exact in binary, so sums of steps carry no rounding error and tests may
        // compare for equality.
        constexpr float Step = 0.0625f;
        // Stops with a rest of up to one step, so Pass(0.25f) makes four equal frames.
        for (; seconds > Step; seconds -= Step) Frame(Step);
        Frame(seconds);
    }

    // Built from top to bottom: clock before world, world before root, root before tweens.
    Engine::LogRecorder log;
    Engine::FrameClock clock;
    Engine::TaskLoop loop{clock};
    Engine::World world{clock};
    Engine::SceneObject& root = world.AddRoot("Root");
    Engine::Random random;
    ConfigProvider configs{Engine::ContentFolder("")};
    BroTweenService& tweens = root.Add<BroTweenService>();
};

}  // namespace Infrastructure
