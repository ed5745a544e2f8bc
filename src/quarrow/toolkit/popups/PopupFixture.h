// A stage with the game's popups and pools, for tests and benchmarks. Add the templates that are needed:
//
//     struct GiftPopupTest : testing::Test, PopupFixture {};
//     TEST_F(GiftPopupTest, ClosesWithItsButton) {
//         assets.Add(BuildGiftPopup);
//         auto& popup = Open<GiftPopup>();
//         Pass(0.5f);
//         Tap(popup.Object().FindBelow<PopupCloseButton>()->Object());
//     }
//
// A popup that needs further services brings a list of them: PopupFixture([&](ScopeBuilder& list) { ... }).
#pragma once

#include "engine/base/Log.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/TestStage.h"

namespace Infrastructure {

struct PopupFixture : TestStage {
    explicit PopupFixture(const std::function<void(Engine::ScopeBuilder&)>& further = {})
        : mainUI(BuildMainUI()), services([&](Engine::ScopeBuilder& list) {
              list.Instance(clock);
              list.Instance(world);
              list.Instance(random);
              list.Instance(configs);
              list.Instance(mainUI);
              list.Instance(assets);
              list.Instance(pools);
              list.Register<AssetProvider>().Scoped();
              list.Register<Instantiator>().Scoped();
              list.Register<PopupService>();
              if (further) further(list);
          }) {
        canvas.SetActive(false);  // the main interface takes its place
        pools.Construct(instantiator);
    }
    ~PopupFixture() {
        work.Clear();
        popups.Deinitialize();
    }

    // For what never waits.
    template <class T>
    T& Get() {
        return *popups.GetAsync<T>().Result();
    }
    template <class T>
    T& Open() {
        return *popups.OpenAsync<T>().Result();
    }
    // A pool below the service, ready to be taken from.
    template <class T, class... Args>
    T& AddPool(Args&&... args) {
        T& pool = pools.Object().AddRectChild("Pool").Add<T>(std::forward<Args>(args)...);
        services.Inject(pool);
        pool.InitializeAsync({}).Result();
        return pool;
    }

    Engine::LogRecorder log;
    AssetCatalogue assets;
    Pool::PoolService& pools = world.AddRoot("Pools").Add<Pool::PoolService>();
    MainUIProvider& mainUI;
    Engine::Scope services;
    AssetProvider& provider = services.Resolve<AssetProvider>();
    Instantiator& instantiator = services.Resolve<Instantiator>();
    PopupService& popups = services.Resolve<PopupService>();
    Engine::TaskScope work;

private:
    MainUIProvider& BuildMainUI() {
        auto& provider = world.AddRoot("MainUI").Add<MainUIProvider>();
        provider.Build(ui);
        return provider;
    }
};

}  // namespace Infrastructure
