// A screen with the game's popup service, for tests and benchmarks of popups. Add the templates that are
// needed:
//
//     struct GiftPopupTest : testing::Test, PopupFixture {};
//     TEST_F(GiftPopupTest, ...) { assets.Add(BuildGiftPopup); GiftPopup& popup = Open<GiftPopup>();
//     Pass(0.5f); ... }
#pragma once

#include "engine/base/Log.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/device/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/TestStage.h"

namespace Infrastructure {

struct PopupFixture : TestStage {
    PopupFixture() {
        canvas.SetActive(false);  // the main interface takes its place
    }
    ~PopupFixture() {
        work.Clear();
        popups.Deinitialize();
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
    Engine::TaskScope work;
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
