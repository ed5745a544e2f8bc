// What the flows of the three scenes have in common. A flow knows every service, and no service knows a flow:
// it asks for what it calls by its class, and its start reads like the list of what happens. What a scene can
// do without takes its part through With.
//
// The menu's and the level's flows also share their ends: a change of scene cancels a start that still runs,
// and waits until the scene has torn itself down.
#pragma once

#include "engine/container/EntryPoints.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/core/lifecycle/With.h"
#include "quarrow/core/systems/SystemsRegistry.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {

class SceneLoadController;

class Flow : public Engine::IAsyncStartable {
public:
    explicit Flow(Engine::Scope& services) : services_(services) {}

    // Ends quietly when the start is cancelled.
    Engine::Task<> StartAsync(Engine::CancellationToken) final;

protected:
    virtual Engine::Task<> StartStepsAsync(Engine::CancellationToken token) = 0;
    virtual void OnStartFailed(std::exception_ptr error) { std::rethrow_exception(error); }
    void CancelStart() { startCts_.Cancel(); }

    template <class T>
    T& Get() {
        return services_.Resolve<T>();
    }
    template <class T, class Part>
    auto With(Part part) {
        return Infrastructure::With<T>(services_, std::move(part));
    }
    template <class T, class Part>
    Engine::Task<> WithAsync(Part part, Engine::CancellationToken token) {
        return Infrastructure::WithAsync<T>(services_, std::move(part), std::move(token));
    }

private:
    Engine::Scope& services_;
    Engine::CancellationSource startCts_;
};

class SceneFlow : public Flow {
public:
    SceneFlow(SystemsRegistryControllerScoped& registry, Engine::Scope& services)
        : Flow(services), registry_(registry) {}

protected:
    SystemsRegistryControllerScoped& Registry() { return registry_; }
    virtual Engine::Task<> StartSceneAsync(Engine::CancellationToken token) = 0;
    // While the scene's services still run.
    virtual void OnLeave() {}
    // The settings button wears the colour of hard levels.
    void ShowDifficulty(Features::Level::LevelDifficulty difficulty);
    // For a scene whose start has failed.
    void GiveWayTo(void (SceneLoadController::*next)()) { tasks_.Run(GiveWayAsync(next)); }
    // The player sees the scene: ends the load-time report.
    void AppLogComplete(std::string_view sceneName);

private:
    Engine::Task<> StartStepsAsync(Engine::CancellationToken token) final;
    Engine::Task<> DeinitializeSystemsAsync();
    Engine::Task<> GiveWayAsync(void (SceneLoadController::*next)());

    SystemsRegistryControllerScoped& registry_;
    Engine::Subscription leaving_;
    bool isDeinitializing_ = false;
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure
