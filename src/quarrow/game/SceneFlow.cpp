#include "quarrow/game/SceneFlow.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/lifecycle/AppLoggerService.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/economy/ads/BannerService.h"
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/settings/SettingsUIButton.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Infrastructure {

Engine::Task<> Flow::StartAsync(Engine::CancellationToken) {
    Engine::CancellationToken token = startCts_.Token();
    try {
        co_await StartStepsAsync(token);
    } catch (const Engine::OperationCancelled&) {
        if (!token.IsCancelled()) OnStartFailed(std::current_exception());
    } catch (...) {
        OnStartFailed(std::current_exception());
    }
}

Engine::Task<> SceneFlow::StartStepsAsync(Engine::CancellationToken token) {
    AppLoggerService::I().BeginLoadingTimer();
    leaving_ =
        Get<SceneLoadController>().OnBeforeUnload.Subscribe([this](std::vector<Engine::Task<>>& unfinished) {
            unfinished.push_back(DeinitializeSystemsAsync());
        });
    return StartSceneAsync(std::move(token));
}

void SceneFlow::ShowDifficulty(Features::Level::LevelDifficulty difficulty) {
    const auto& skins = Get<ConfigProvider>().Get<Features::Level::DifficultySkinConfiguration>();
    Get<MainUIProvider>().Hud().Part<SettingsUIButton>().SetDifficultySkin(
        skins.GetDifficultySkin(difficulty).settingsButton);
}

void SceneFlow::AppLogComplete(std::string_view sceneName) {
    const auto& levels = Get<Features::Level::LevelService>();
    AppLoggerService::I().CompleteLoadingTimer(levels.CurrentLevelNumber(), sceneName,
                                               levels.GetCurrentLevelId());
    Get<AnalyticSender>().TrackAppLoaded();
    Get<SceneLoadController>().NoteShown();
    With<BannerService>([&](auto& banners) { banners.BeginScene(sceneName); });
}

// The change to this scene has to end first.
Engine::Task<> SceneFlow::GiveWayAsync(void (SceneLoadController::*next)()) {
    co_await Engine::NextFrame();
    if (Get<SceneLoadController>().NoteFailed() > 2) {
        Get<IBootLoader>().GiveUp(std::make_exception_ptr(
            std::runtime_error("neither the menu nor a level can be shown; the log says why")));
        co_return;
    }
    (Get<SceneLoadController>().*next)();
}

Engine::Task<> SceneFlow::DeinitializeSystemsAsync() {
    if (isDeinitializing_) co_return;
    isDeinitializing_ = true;
    CancelStart();
    leaving_.Dispose();
    if (AudioService::Exists()) AudioService::I()->StopMusic();
    With<PopupService>([](auto& popups) { popups.CloseActivePopups(); });
    With<BannerService>([](auto& banners) { banners.EndScene(); });
    OnLeave();
    co_await Registry().DeinitializeAsync({});
}

}  // namespace Infrastructure
