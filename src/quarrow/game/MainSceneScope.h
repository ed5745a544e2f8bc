// The root scope: every service that lives for the whole run, and the flow that starts the application. The
// order of registration is the order of loading, saving and ticking; the order of the initialisation list is
// that of starting and ending. Both are tables in MainSceneScope.cpp; a service enters at its place.
#pragma once

#include "quarrow/core/systems/SystemsRegistry.h"

namespace Engine {
class SceneObject;
}

namespace Infrastructure {

struct Machine;

class MainSceneScope {
public:
    static void Configure(Engine::ScopeBuilder& services, const Machine& machine, Engine::SceneObject& scene);
};

class MainSceneSystemsRegistry final : public SystemsRegistryControllerScoped {
public:
    MainSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal,
                             Engine::Scope& services);
};

}  // namespace Infrastructure
