#include "quarrow/game/MainSceneFlow.h"

#include "engine/base/Random.h"
#include "engine/platform/HapticMotor.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/lifecycle/AppLoggerService.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/core/time/AppTimeTracker.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/game/MainSceneScope.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

using Engine::Until;

MainSceneFlow::MainSceneFlow(SystemsRegistryGlobal& registryGlobal, Engine::Scope& services)
    : Flow(services), registryGlobal_(registryGlobal) {
    // These were not made by the container, and the load screen needs its words at once.
    services.Inject(LocalizationService::I());
    services.Inject(HapticService::I());
    services.Inject(ButtonPresetsProvider::I());
}

MainSceneSystemsRegistry& MainSceneFlow::Registry() {
    return Get<MainSceneSystemsRegistry>();
}

Engine::Task<> MainSceneFlow::StartStepsAsync(Engine::CancellationToken token) {
    auto& configs = Get<ConfigProvider>();
    auto& sdk = Get<SdkService>();
    auto& loadScreen = Get<LoadScreenController>();
    AppLoggerService::I().BeginLoadingTimer();
    Get<AppTimeTracker>().Initialize();
    loadScreen.Open(LoadScreenReason::LoadScene, false);
    subscriptions_ +=
        Get<SoftResetEvent>().Subscribe([this](CloudCopy copy) { tasks_.Run(SoftResetAsync(copy)); });
    // Before the other services are made: many read their tables then.
    if (configs.UseRemoteConfigs()) {
        co_await Until([&sdk] { return sdk.IsRemoteConfigLoaded(); }, token);
        co_await Engine::NextFrame(token);
        configs.SetConfigsFromRemoteSource(
            [&sdk](std::string_view table) { return sdk.GetConfigText(table); });
    }
    token.ThrowIfCancelled();
    configs.Initialize();
    Get<DateTimeService>().BeginFirstSync();
    auto& input = Get<InputService>();
    input.Initialize();
    input.DisableInput();  // until a level begins
    Get<InputUiService>().Initialize();
    Get<InputUiService>().EnableInput();
    loadScreen.Initialize();
    tasks_.Run(LoadScreenPlayFakeProgressAsync(token));
    co_await InitializeSystemsAsync(token);
    With<PurchaseSystem::PurchaseManager>([](auto& purchases) { purchases.ExecutePostInitialize(); });
    co_await Get<SceneLoadController>().LoadNextSceneAsync(token);
    // Only from here on: an interruption or a change of scene while starting saves nothing.
    subscriptions_ +=
        Get<AppInterruptObserver>().Interrupt.Subscribe([this] { AppInterruptObserver_Interrupt(); });
    // The store, a web page, the question for a rating: each takes the focus while it is open.
    subscriptions_ +=
        Get<AppInterruptObserver>().Resume.Subscribe([this] { Get<PopupService>().HoldTaps(); });
    subscriptions_ += Get<SceneLoadController>().OnProcessBegin.Subscribe(
        [this](const std::string&, SceneLoadMode) { SceneLoaderScoped_OnProcessBegin(); });
}

void MainSceneFlow::OnStartFailed(std::exception_ptr error) {
    Get<IBootLoader>().GiveUp(std::move(error));
}

Engine::Task<> MainSceneFlow::InitializeSystemsAsync(Engine::CancellationToken token) {
    auto& sdk = Get<IPublisherSdk>();
    subscriptions_ +=
        sdk.OnRemoteConfigUpdated.Subscribe([this] { Get<SceneLoadController>().ScheduleRemoteUpdate(); });
    co_await Registry().InitializeAsync(token);
    // Where consent rules apply, the first scene waits for the player's answer.
    co_await Until([&sdk] { return !sdk.IsGdprApplicable().value_or(false) || sdk.GdprStatus(); }, token);
    token.ThrowIfCancelled();
    Registry().SetActive();
}

Engine::Task<> MainSceneFlow::LoadScreenPlayFakeProgressAsync(Engine::CancellationToken token) {
    auto& loadScreen = Get<LoadScreenController>();
    auto& storage = Get<SaveStorage>();
    float seconds = Get<Engine::Random>().Range(2.5f, 3.0f);
    co_await loadScreen.PlayProgressToStageAsync(0.7f * seconds, LoadScreenUI::Stage07, token, true);
    co_await Until([&storage] { return storage.IsInitialized(); }, token);
    // The very first level takes its time: its flow finishes the bar.
    bool isFirstLevel = storage.GetProgress().gameState.levelIdx == 0;
    if (isFirstLevel &&
        Get<ConfigProvider>().Get<SystemSettingsConfig>().SettingsData().haveFirstLoadProlongation)
        co_return;
    co_await loadScreen.PlayProgressToStageAsync(0.15f * seconds, LoadScreenUI::Stage08, token, false);
    co_await loadScreen.PlayProgressToStageAsync(0.15f * seconds, LoadScreenUI::Stage10, token, false);
}

void MainSceneFlow::AppInterruptObserver_Interrupt() {
    Registry().SaveProgressToStorage();
    With<Features::Social::CloudSaveService>([](auto& cloud) { cloud.UploadAllProgressSafe(); });
}

void MainSceneFlow::SceneLoaderScoped_OnProcessBegin() {
    Registry().SaveProgressToStorage();
    Get<Features::Economy::CurrencyHudService>().SetMode(Features::Economy::CurrencyHudMode::HideAll, true);
    Get<Pool::PoolService>().ReleaseAllToPool();
    BroTweenService::I()->CompleteBetweenScenes();
}

Engine::Task<> MainSceneFlow::SoftResetAsync(CloudCopy copy) {
    // From here on nothing may save: the file already holds what the new start begins with.
    subscriptions_.Clear();
    CancelStart();
    Get<LoadScreenController>().Open(LoadScreenReason::LoadScene, false);
    if (copy == CloudCopy::Delete)
        co_await WithAsync<Features::Social::CloudSaveService>(
            [](auto& cloud) { return cloud.RemoveProgressAsync(); }, {});
    co_await DeinitializeSystemsAsync();
    co_await Get<SceneLoadController>().LoadMainSceneAsync();
}

Engine::Task<> MainSceneFlow::DeinitializeSystemsAsync() {
    if (isDeinitializing_) co_return;
    isDeinitializing_ = true;
    Get<AppTimeTracker>().Deinitialize();
    Get<InputUiService>().Deinitialize();
    Get<SceneLoadController>().DisposeCancellationToken();
    co_await registryGlobal_.DisposeAsync({});
    co_await Get<SceneLoadController>().UnloadAllAdditiveScenes({});
}

}  // namespace Infrastructure
