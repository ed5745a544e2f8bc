/*
 * Sets up the level scene and brings it from load screen to play. Configure registers the events,
 * the registry and the flow, the last as an entry point, so that starting the scene's scope runs
 * it. The flow waits for the SDK, initialises and activates the registry, and only then closes the
 * load screen and announces the level.
 */
#include "quarrow/core/scopes/GameScene.h"

#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenController.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/publisher_sdk/SdkService.h"

namespace Infrastructure {

using namespace Features::Events;

void GameSceneScope::Configure(Engine::ScopeBuilder& services, Engine::SceneObject&) {
    services.Register<CollectItemEvent>();
    services.Register<AllTaskCompleteEvent>();
    services.Register<ExperienceAddRequest>();
    services.Register<GameSceneSystemsRegistry>();
    services.Register<GameSceneFlow>().AsImplemented(Engine::EntryPointContracts{});
}

GameSceneSystemsRegistry::GameSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal,
                                                   Engine::Scope& services)
    : SystemsRegistryControllerScoped(OwnerKey::Of<GameSceneScope>(), saveStorage, registryGlobal, services) {
    RegisterInitializables({
        &progressLoader_,
    });
}

GameSceneFlow::GameSceneFlow(GameSceneSystemsRegistry& registry, SceneLoadController& sceneLoadController, SdkService& sdkService,
                             LoadScreenController& loadScreenController, LevelLoadedEvent& levelLoadedEvent)
    : SceneFlow(registry, sceneLoadController),
      sdkService_(sdkService),
      loadScreenController_(loadScreenController),
      levelLoadedEvent_(levelLoadedEvent) {}

Engine::Task<> GameSceneFlow::StartSceneAsync(Engine::CancellationToken token) {
    co_await Engine::Until([this] { return sdkService_.IsInitialized(); }, token);
    co_await Registry().InitializeAsync(token);
    // A change of scene may have cancelled the start meanwhile; then the registry mustn't become
    // active.
    token.ThrowIfCancelled();
    Registry().SetActive();
    loadScreenController_.Close(LoadScreenReason::LoadScene);
    // Comes last, so listeners hear of the level once its registry is active.
    levelLoadedEvent_.Execute();
}

}  // namespace Infrastructure
