// A screen with the game's popup service, for tests and benchmarks of popups. Add the templates that are
// needed:
//
//     struct GiftPopupTest : testing::Test, PopupFixture {};
//     TEST_F(GiftPopupTest, ...) { assets.Add(BuildGiftPopup); GiftPopup& popup = Open<GiftPopup>();
//     Pass(0.5f); ... }
#pragma once

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/tasks/TaskScope.h"
#include "engine/ui/TestScreen.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/device/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

struct PopupFixture : Engine::TestScreen {
    PopupFixture() {
        canvas.SetActive(false);  // the main interface takes its place
        tweens.Construct(configs, random);
        tweens.Initialize();
    }
    ~PopupFixture() {
        work.Clear();
        popups.Deinitialize();
        tweens.Deinitialize();
    }

    void Frame(float seconds = 1 / 60.0f) {
        clock.BeginFrame(seconds);
        input.Process(std::exchange(events, {}));
        world.StartNew();
        loop.Tick();
        tweens.Tick();
        world.Update();
        world.LateUpdate();
        ui.Layout();
        world.EndFrame();
    }
    void Pass(float seconds) {
        constexpr float Step = 1 / 32.0f;
        for (; seconds > 0; seconds -= Step) Frame(std::min(seconds, Step));
    }

    // For work that never waits.
    template <class T>
    T& Get() {
        return *popups.GetAsync<T>().Result();
    }
    template <class T>
    T& Open() {
        return *popups.OpenAsync<T>().Result();
    }

    Engine::LogRecorder log;
    Engine::TaskLoop loop{clock};
    Engine::TaskScope work;
    Engine::Random random;
    ConfigProvider configs{Engine::ContentFolder("")};
    BroTweenService& tweens = world.AddRoot("Tweens").Add<BroTweenService>();
    MainUIProvider& mainUI = BuildMainUI();
    AssetCatalogue assets;
    Engine::Scope services{[this](Engine::ScopeBuilder& list) {
        list.Instance(clock);
        list.Instance(world);
        list.Instance(random);
        list.Instance(configs);
        list.Instance(mainUI);
        list.Instance(assets);
        list.Register<AssetProvider>().Scoped();
        list.Register<Instantiator>().Scoped();
        list.Register<PopupService>();
    }};
    AssetProvider& provider = services.Resolve<AssetProvider>();
    Instantiator& instantiator = services.Resolve<Instantiator>();
    PopupService& popups = services.Resolve<PopupService>();

private:
    MainUIProvider& BuildMainUI() {
        auto& provider = world.AddRoot("MainUI").Add<MainUIProvider>();
        provider.Build(ui);
        return provider;
    }
};

}  // namespace Infrastructure
