// The level scene: its scope, the order in which its services start, and the steps from the load screen to
// the first touch.
#pragma once

#include "quarrow/game/SceneFlow.h"

namespace Infrastructure {

class GameSceneScope {
public:
    static void Configure(Engine::ScopeBuilder& services, Engine::SceneObject& scene);
};

class GameSceneSystemsRegistry final : public SystemsRegistryControllerScoped {
public:
    GameSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal,
                             Engine::Scope& services);
};

class GameSceneFlow final : public SceneFlow {
public:
    GameSceneFlow(GameSceneSystemsRegistry& registry, Engine::Scope& services)
        : SceneFlow(registry, services) {}

private:
    Engine::Task<> StartSceneAsync(Engine::CancellationToken token) override;
    // Nobody is left in a level that can't be played: the menu comes back.
    void OnStartFailed(std::exception_ptr error) override;
    void OnLeave() override;
    // The very first level may take its time, so that new players see the load screen.
    Engine::Task<> LoadScreenPlayFakeProgressAsync(Engine::CancellationToken token);
    // A level that goes on does so behind the open settings, until the player is ready; one that was left at
    // the offer of a second chance begins with that.
    Engine::Task<> ResumeLevelAsync(Engine::CancellationToken token);
    // The moment of the first touch.
    void ApplyActionsOnGameProcessBegin();
};

}  // namespace Infrastructure
