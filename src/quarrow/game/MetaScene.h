// The menu scene: its scope, the order in which its services start, and what happens when the player arrives. On a
// new day it starts anew.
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
    // What a tap has asked for comes first, and is closed before.
    Engine::Task<> UntilPlayerRestsAsync(Engine::CancellationToken token);
    // Nobody waits before a load screen that doesn't go: the next level comes instead.
    void OnStartFailed(std::exception_ptr error) override;
    // Holds the player's taps until what is over has been paid, or until a tutorial of this level can begin.
    Engine::Task<> ShowNewsAsync(Engine::CancellationToken token);
    // What the last level has brought flies to its place, and a race that is over ends. One after another, or all
    // at once for a player who has to wait for it.
    Engine::Task<> ShowGainsAsync(bool areTapsHeld, Engine::CancellationToken token);
    // One that brings many rewards at once goes on beside what follows.
    Engine::Task<> ShowRewardTrackAsync(Engine::CancellationToken token);
    // An event, or something whose rewards the player has yet to see.
    bool IsAnythingOver();
    template <class T>
    Engine::Task<> Show(Engine::CancellationToken token);
    template <class T>
    Engine::Task<> Finish(Engine::CancellationToken token);

    Engine::TaskScope unseenRewards_, rewardTrack_, raceSigns_;
};

}  // namespace Infrastructure
