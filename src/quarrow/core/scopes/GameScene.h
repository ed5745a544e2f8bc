// The level scene: its scope, the order in which its services start, and the steps from the load screen to the first
// touch.
#pragma once

#include "quarrow/core/scopes/SceneFlow.h"

namespace Features::Events {
class LevelLoadedEvent;
}

namespace Infrastructure {

class LoadScreenController;
class SdkService;

class GameSceneScope {
public:
    static void Configure(Engine::ScopeBuilder& services, Engine::SceneObject& scene);
};

class GameSceneSystemsRegistry final : public SystemsRegistryControllerScoped {
public:
    GameSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal, Engine::Scope& services);
};

class GameSceneFlow final : public SceneFlow {
public:
    GameSceneFlow(GameSceneSystemsRegistry& registry, SceneLoadController& sceneLoadController, SdkService& sdkService,
                  LoadScreenController& loadScreenController, Features::Events::LevelLoadedEvent& levelLoadedEvent);

private:
    Engine::Task<> StartSceneAsync(Engine::CancellationToken token) override;

    SdkService& sdkService_;
    LoadScreenController& loadScreenController_;
    Features::Events::LevelLoadedEvent& levelLoadedEvent_;
};

}  // namespace Infrastructure
