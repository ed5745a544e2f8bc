#include "engine/scene/World.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/core/scopes/Machine.h"

namespace Infrastructure {

void RegisterScenes(const Machine& machine) {
    machine.world.RegisterScene(SceneNames::Main, [machine](Engine::SceneObject& scene) {
        scene.Add<SceneScope>([machine](Engine::ScopeBuilder& services, Engine::SceneObject&) { services.Instance(machine.world); });
    });
}

}  // namespace Infrastructure
