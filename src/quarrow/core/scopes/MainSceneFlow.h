// Starts the application and keeps it running: load screen, remote configuration, services in their order, consent,
// first scene; then saving at interruptions and changes of scene, and the soft reset.
#pragma once

#include "engine/container/EntryPoints.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {
class Random;
}

namespace Infrastructure {

class AppInterruptObserver;
class BroTweenService;
class ConfigProvider;
class IPublisherSdk;
class LoadScreenController;
class MainSceneSystemsRegistry;
class SaveStorage;
class SceneLoadController;
class SdkService;
class SoftResetEvent;
class SystemsRegistryGlobal;

namespace Pool {
class PoolService;
}

// Good for one run: the tear-down cancels startCts_ and sets isDeinitializing_, and neither is
// renewed.
class MainSceneFlow final : public Engine::IAsyncStartable,
                            public Engine::ITickable,
                            public Engine::IFixedTickable,
                            public Engine::ILateTickable {
public:
    MainSceneFlow(MainSceneSystemsRegistry& registry, SystemsRegistryGlobal& registryGlobal, IPublisherSdk& sdk,
                  SdkService& sdkService, ConfigProvider& configProvider, LoadScreenController& loadScreenController,
                  AppInterruptObserver& appInterruptObserver, SceneLoadController& sceneLoadController, SaveStorage& saveStorage,
                  SoftResetEvent& softResetEvent, Pool::PoolService& poolService, Engine::Random& random);
    ~MainSceneFlow() override;

    Engine::Task<> StartAsync(Engine::CancellationToken) override;
    // The three ticks only pass on to registryGlobal_, whatever stage the start has reached.
    void Tick() override;
    void FixedTick() override;
    void LateTick() override;

private:
    // Kept apart from StartAsync, which catches the cancellation of these steps.
    Engine::Task<> StartStepsAsync(Engine::CancellationToken token);
    // Waits for saveStorage_ after its first stage, so this task can't fill the bar before the
    // storage is initialised.
    Engine::Task<> LoadScreenPlayFakeProgressAsync(Engine::CancellationToken token);
    Engine::Task<> InitializeSystemsAsync(Engine::CancellationToken token);
    Engine::Task<> SoftResetAsync(bool isRemoveCloudSave);
    // SoftResetAsync awaits this before it asks for the main scene.
    Engine::Task<> DeinitializeSystemsAsync();
    void AppInterruptObserver_Interrupt();
    void SceneLoaderScoped_OnProcessBegin();

    // References only; the flow owns none of these services.
    MainSceneSystemsRegistry& registry_;
    SystemsRegistryGlobal& registryGlobal_;
    IPublisherSdk& sdk_;
    SdkService& sdkService_;
    ConfigProvider& configProvider_;
    LoadScreenController& loadScreenController_;
    AppInterruptObserver& appInterruptObserver_;
    SceneLoadController& sceneLoadController_;
    SaveStorage& saveStorage_;
    SoftResetEvent& softResetEvent_;
    Pool::PoolService& poolService_;
    Engine::Random& random_;

    // Its token runs through the start steps and the fake progress, but not through the soft
    // reset, which cancels it.
    Engine::CancellationSource startCts_;
    // The handlers capture this, so they mustn't outlast the flow.
    Engine::Subscriptions subscriptions_;
    // Holds the coroutines that nobody awaits: the fake progress and the soft reset. Declared
    // after the references and the cancellation source they use, so it is destroyed before them.
    Engine::TaskScope tasks_;
    bool isDeinitializing_ = false;
};

}  // namespace Infrastructure
