#include "engine/scene/World.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "quarrow/game/GameScene.h"
#include "quarrow/game/Machine.h"
#include "quarrow/game/MainSceneFlow.h"
#include "quarrow/game/MainSceneScope.h"
#include "quarrow/game/MetaScene.h"

namespace Infrastructure {
namespace {

template <class Flow>
void Demand(Engine::Scope& services) {
    services.Resolve<Flow>();
}

}  // namespace

void RegisterScenes(const Machine& machine) {
    machine.world.RegisterScene(SceneNames::Main, [machine](Engine::SceneObject& scene) {
        scene.Add<SceneScope>(
            [machine](Engine::ScopeBuilder& services, Engine::SceneObject& object) {
                MainSceneScope::Configure(services, machine, object);
            },
            Demand<MainSceneFlow>);
    });
    machine.world.RegisterScene(SceneNames::Meta, [](Engine::SceneObject& scene) {
        scene.Add<SceneScope>(MetaSceneScope::Configure, Demand<MetaSceneFlow>);
    });
    machine.world.RegisterScene(SceneNames::Game, [](Engine::SceneObject& scene) {
        scene.Add<SceneScope>(GameSceneScope::Configure, Demand<GameSceneFlow>);
    });
}

}  // namespace Infrastructure
