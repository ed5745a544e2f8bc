// Starts the application and keeps it running: load screen, remote configuration, services in their order,
// consent, first scene; then saving at interruptions and changes of scene, and the soft reset.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/game/SceneFlow.h"

namespace Infrastructure {

enum class CloudCopy;
class MainSceneSystemsRegistry;

class MainSceneFlow final : public Flow,
                            public Engine::ITickable,
                            public Engine::IFixedTickable,
                            public Engine::ILateTickable,
                            public Engine::IDisposable {
public:
    MainSceneFlow(SystemsRegistryGlobal& registryGlobal, Engine::Scope& services);

    void Tick() override { registryGlobal_.Tick(); }
    void FixedTick() override { registryGlobal_.FixedTick(); }
    void LateTick() override { registryGlobal_.LateTick(); }
    void Dispose() override { tasks_.Clear(); }

private:
    // The first call makes all services of the scope.
    MainSceneSystemsRegistry& Registry();
    Engine::Task<> StartStepsAsync(Engine::CancellationToken token) override;
    void OnStartFailed(std::exception_ptr error) override;
    Engine::Task<> LoadScreenPlayFakeProgressAsync(Engine::CancellationToken token);
    Engine::Task<> InitializeSystemsAsync(Engine::CancellationToken token);
    Engine::Task<> SoftResetAsync(CloudCopy copy);
    Engine::Task<> DeinitializeSystemsAsync();
    void AppInterruptObserver_Interrupt();
    void SceneLoaderScoped_OnProcessBegin();

    SystemsRegistryGlobal& registryGlobal_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
    bool isDeinitializing_ = false;
};

}  // namespace Infrastructure
