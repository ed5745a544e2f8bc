// The menu scene: its scope, the order in which its services start, and what happens when the player arrives.
#pragma once

#include "quarrow/game/SceneFlow.h"

namespace Infrastructure {

class MetaSceneScope {
public:
    static void Configure(Engine::ScopeBuilder& services, Engine::SceneObject& scene);
};

class MetaSceneSystemsRegistry final : public SystemsRegistryControllerScoped {
public:
    MetaSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal,
                             Engine::Scope& services);
};

class MetaSceneFlow final : public SceneFlow {
public:
    MetaSceneFlow(MetaSceneSystemsRegistry& registry, Engine::Scope& services)
        : SceneFlow(registry, services) {}

private:
    Engine::Task<> StartSceneAsync(Engine::CancellationToken token) override;
};

}  // namespace Infrastructure
