/*
 * Runs the application's start as one coroutine and its tear-down as another. The start opens the
 * load screen, settles the configuration, initialises the systems and loads the first scene, while
 * a separate task moves the progress bar. Both use the token of startCts_, which the tear-down
 * cancels. Once the first scene is loaded, interruptions and scene changes save progress. A soft
 * reset takes the systems down and goes back to the main scene.
 */
#include "quarrow/core/scopes/MainSceneFlow.h"

#include "engine/base/Random.h"
#include "engine/physics/PhysicsWorld.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/device/AppInterruptObserver.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/scenes/LoadScreenController.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/scopes/MainSceneScope.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

using Engine::Until;

MainSceneFlow::MainSceneFlow(MainSceneSystemsRegistry& registry, SystemsRegistryGlobal& registryGlobal, IPublisherSdk& sdk,
                             SdkService& sdkService, ConfigProvider& configProvider, LoadScreenController& loadScreenController,
                             AppInterruptObserver& appInterruptObserver, SceneLoadController& sceneLoadController,
                             SaveStorage& saveStorage, SoftResetEvent& softResetEvent, Pool::PoolService& poolService, Engine::Random& random)
    : registry_(registry),
      registryGlobal_(registryGlobal),
      sdk_(sdk),
      sdkService_(sdkService),
      configProvider_(configProvider),
      loadScreenController_(loadScreenController),
      appInterruptObserver_(appInterruptObserver),
      sceneLoadController_(sceneLoadController),
      saveStorage_(saveStorage),
      softResetEvent_(softResetEvent),
      poolService_(poolService),
      random_(random) {}

// The tasks work through this object, so they are cleared before its members go.
MainSceneFlow::~MainSceneFlow() { tasks_.Clear(); }

void MainSceneFlow::Tick() { registryGlobal_.Tick(); }
void MainSceneFlow::FixedTick() { registryGlobal_.FixedTick(); }
void MainSceneFlow::LateTick() { registryGlobal_.LateTick(); }

Engine::Task<> MainSceneFlow::StartAsync(Engine::CancellationToken) {
    // The flow's own token replaces the one passed in, so that a soft reset can stop the start.
    Engine::CancellationToken token = startCts_.Token();
    try {
        co_await StartStepsAsync(token);
    } catch (const Engine::OperationCancelled&) {
        // A cancellation by the flow itself is a quiet end; one from elsewhere goes on to the
        // caller.
        if (!token.IsCancelled()) throw;
    }
}

Engine::Task<> MainSceneFlow::StartStepsAsync(Engine::CancellationToken token) {
    loadScreenController_.Open(LoadScreenReason::LoadScene, false);
    // Subscribed before the first wait, so a reset can also come during the start.
    subscriptions_ += softResetEvent_.Subscribe([this](bool isRemoveCloudSave) { tasks_.Run(SoftResetAsync(isRemoveCloudSave)); });
    if (configProvider_.UseRemoteConfigs()) {
        co_await Until([this] { return sdkService_.IsRemoteConfigLoaded(); }, token);
        co_await Engine::NextFrame(token);
        configProvider_.SetConfigsFromRemoteSource([this](std::string_view table) { return sdkService_.GetConfigText(table); });
    }
    token.ThrowIfCancelled();
    // Comes after the remote tables, if they are used, have been set.
    configProvider_.Initialize();
    loadScreenController_.Initialize();
    // Not awaited: the bar moves while the systems start.
    tasks_.Run(LoadScreenPlayFakeProgressAsync(token));
    co_await InitializeSystemsAsync(token);
    co_await sceneLoadController_.LoadNextSceneAsync(token);
    // Only from here on: an interruption or a change of scene while starting saves nothing.
    subscriptions_ += appInterruptObserver_.Interrupt.Subscribe([this] { AppInterruptObserver_Interrupt(); });
    subscriptions_ += sceneLoadController_.OnProcessBegin.Subscribe(
        [this](const std::string&, SceneLoadMode) { SceneLoaderScoped_OnProcessBegin(); });
}

// While it isn't known whether consent rules apply, they count as not applying, and the start goes
// on.
Engine::Task<> MainSceneFlow::InitializeSystemsAsync(Engine::CancellationToken token) {
    // Subscribed ahead of InitializeAsync, so an update that arrives during it isn't missed.
    subscriptions_ += sdk_.OnRemoteConfigUpdated.Subscribe([this] { sceneLoadController_.ScheduleRemoteUpdate(); });
    co_await registry_.InitializeAsync(token);
    // Where consent rules apply, the first scene waits for the player's answer.
    co_await Until([this] { return !sdk_.IsGdprApplicable().value_or(false) || sdk_.GdprStatus(); }, token);
    token.ThrowIfCancelled();
    registry_.SetActive();
}

Engine::Task<> MainSceneFlow::LoadScreenPlayFakeProgressAsync(Engine::CancellationToken token) {
    // The shares add up to the whole: 2.8 seconds split into 1.96, 0.42 and 0.42. Any wait for the
    // save storage comes on top, between the first stage and the second.
    float seconds = random_.Range(2.5f, 3.0f);
    co_await loadScreenController_.PlayProgressToStageAsync(0.7f * seconds, LoadScreenUI::Stage07, token, true);
    co_await Until([this] { return saveStorage_.IsInitialized(); }, token);
    co_await loadScreenController_.PlayProgressToStageAsync(0.15f * seconds, LoadScreenUI::Stage08, token, false);
    co_await loadScreenController_.PlayProgressToStageAsync(0.15f * seconds, LoadScreenUI::Stage10, token, false);
}

void MainSceneFlow::AppInterruptObserver_Interrupt() { registry_.SaveProgressToStorage(); }

void MainSceneFlow::SceneLoaderScoped_OnProcessBegin() {
    // Progress is saved before pooled objects go back and tweens are completed.
    registry_.SaveProgressToStorage();
    poolService_.ReleaseAllToPool();
    BroTweenService::I()->CompleteBetweenScenes();
}

Engine::Task<> MainSceneFlow::SoftResetAsync(bool) {
    loadScreenController_.Open(LoadScreenReason::LoadScene, false);
    co_await DeinitializeSystemsAsync();
    co_await sceneLoadController_.LoadMainSceneAsync();
}

Engine::Task<> MainSceneFlow::DeinitializeSystemsAsync() {
    // The flag is never reset: a second call returns at once and doesn't wait for the first.
    if (isDeinitializing_) co_return;
    isDeinitializing_ = true;
    // Cleared first, so an interruption or a change of scene can't save while the systems are
    // being disposed of.
    subscriptions_.Clear();
    startCts_.Cancel();
    sceneLoadController_.DisposeCancellationToken();
    // Gets an empty token, since the start's has just been cancelled.
    co_await registryGlobal_.DisposeAsync({});
    co_await sceneLoadController_.UnloadAllAdditiveScenes({});
}

}  // namespace Infrastructure
