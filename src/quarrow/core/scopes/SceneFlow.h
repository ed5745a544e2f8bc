// What the flows of the menu and the level have in common: a start that a change of scene cancels, and a tear-down
// that the change waits for. A flow's own start reads like the list of what happens.
#pragma once

#include "engine/container/EntryPoints.h"
#include "quarrow/core/lifecycle/SystemsRegistry.h"
#include "quarrow/core/scenes/SceneLoadController.h"

namespace Infrastructure {

class PopupService;

class SceneFlow : public Engine::IAsyncStartable {
public:
    SceneFlow(SystemsRegistryControllerScoped& registry, SceneLoadController& sceneLoadController, PopupService& popupService)
        : registry_(registry), sceneLoadController_(sceneLoadController), popupService_(popupService) {}

    Engine::Task<> StartAsync(Engine::CancellationToken) final;

protected:
    // Awaits use the token; its cancellation ends the start quietly.
    virtual Engine::Task<> StartSceneAsync(Engine::CancellationToken token) = 0;
    // While the scene's services still run.
    virtual void OnLeave() {}

    SystemsRegistryControllerScoped& Registry() { return registry_; }

private:
    Engine::Task<> DeinitializeSystemsAsync();

    SystemsRegistryControllerScoped& registry_;
    SceneLoadController& sceneLoadController_;
    PopupService& popupService_;
    Engine::CancellationSource startCts_;
    Engine::Subscription leaving_;
    bool isDeinitializing_ = false;
};

}  // namespace Infrastructure
