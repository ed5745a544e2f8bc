/*
 * Registers a builder for each of the three scene names; loading a name then adds a SceneScope
 * that knows how to configure that scene.
 */
#include "engine/scene/World.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/core/scopes/GameScene.h"
#include "quarrow/core/scopes/Machine.h"
#include "quarrow/core/scopes/MainSceneScope.h"
#include "quarrow/core/scopes/MetaScene.h"

namespace Infrastructure {

void RegisterScenes(const Machine& machine) {
    // Takes a copy of machine, because the builder runs later, when the parameter may be gone.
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
