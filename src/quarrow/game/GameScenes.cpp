#include "engine/scene/World.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/game/GameScene.h"
#include "quarrow/game/Machine.h"
#include "quarrow/game/MainSceneScope.h"
#include "quarrow/game/MetaScene.h"

namespace Infrastructure {

void RegisterScenes(const Machine& machine) {
    machine.world.RegisterScene(SceneNames::Main, [machine](Engine::SceneObject& scene) {
        scene.Add<SceneScope>([machine](Engine::ScopeBuilder& services, Engine::SceneObject& object) {
            MainSceneScope::Configure(services, machine, object);
        });
    });
    machine.world.RegisterScene(SceneNames::Meta, [](Engine::SceneObject& scene) {
        scene.Add<SceneScope>(MetaSceneScope::Configure);
    });
    machine.world.RegisterScene(SceneNames::Game, [](Engine::SceneObject& scene) {
        scene.Add<SceneScope>(GameSceneScope::Configure);
    });
}

}  // namespace Infrastructure
