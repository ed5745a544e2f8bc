// The level scene: its scope, the order in which its services start, and the steps from the load screen to
// the first touch.
#pragma once

#include "quarrow/core/scopes/SceneFlow.h"

namespace Features::Events {
// Names suffice here, since the flow only keeps references.
class LevelLoadedEvent;
class LevelStartedEvent;
}  // namespace Features::Events
namespace Features::Level {
class LevelTaskManager;
class LevelTimeManager;
}  // namespace Features::Level
namespace Features::LevelConfiguration {
class ILevelSource;
}

namespace Infrastructure {

class InputService;
class LoadScreenController;
class SdkService;

// Holds no state; the type also serves as the owner key under which the level's registry is made.
class GameSceneScope {
public:
    // Matches SceneScope::Configure, so RegisterScenes can hand it over as it is.
    static void Configure(Engine::ScopeBuilder& services, Engine::SceneObject& scene);
};

// Its constructor lists what has to be initialised before the level becomes active.
class GameSceneSystemsRegistry final : public SystemsRegistryControllerScoped {
public:
    GameSceneSystemsRegistry(SaveStorage& saveStorage, SystemsRegistryGlobal& registryGlobal,
                             Engine::Scope& services);
};

// StartAsync comes from SceneFlow, which calls StartSceneAsync and, on a change of scene, OnLeave.
class GameSceneFlow final : public SceneFlow {
public:
    GameSceneFlow(GameSceneSystemsRegistry& registry, SceneLoadController& sceneLoadController,
                  PopupService& popupService, SdkService& sdkService, LoadScreenController& loadScreenController,
                  InputService& inputService, Features::Level::LevelTaskManager& levelTaskManager,
                  Features::Level::LevelTimeManager& levelTimeManager,
                  const Features::LevelConfiguration::ILevelSource& levelSource,
                  Features::Events::LevelLoadedEvent& levelLoadedEvent,
                  Features::Events::LevelStartedEvent& startedEvent);

private:
    // The base cancels this token when the scene changes and swallows the resulting
    // OperationCancelled.
    Engine::Task<> StartSceneAsync(Engine::CancellationToken token) override;
    // Runs at most once, after the popups are told to close and before the registry is
    // deinitialised.
    void OnLeave() override;

    // Not owned: what these members refer to has to outlive the flow.
    SdkService& sdkService_;
    LoadScreenController& loadScreenController_;
    InputService& inputService_;
    Features::Level::LevelTaskManager& levelTaskManager_;
    Features::Level::LevelTimeManager& levelTimeManager_;
    const Features::LevelConfiguration::ILevelSource& levelSource_;
    Features::Events::LevelLoadedEvent& levelLoadedEvent_;
    Features::Events::LevelStartedEvent& startedEvent_;
};

}  // namespace Infrastructure
