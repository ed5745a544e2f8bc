#include "quarrow/journey/settings/AppSettingsController.h"

#include "engine/physics/PhysicsWorld.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/graphics/GraphicsQualityHandler.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/journey/settings/SettingsPopup.h"
#include "quarrow/journey/settings/SettingsUIButton.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

AppSettingsController::AppSettingsController(const ConfigProvider& configProvider,
                                             GraphicsQualityHandler& graphicsQualityHandler,
                                             CameraService& cameraService,
                                             Overlay3dCameraService& overlay3dCameraService,
                                             Engine::PhysicsWorld& physics, const MainUIProvider& uiProvider,
                                             PopupService& popupService)
    : config_(configProvider.Get<SystemSettingsConfig>()),
      graphicsQualityHandler_(graphicsQualityHandler),
      cameraService_(cameraService),
      overlay3dCameraService_(overlay3dCameraService),
      physics_(physics),
      settingsUIButton_(uiProvider.Hud().Part<SettingsUIButton>()),
      popupService_(popupService) {}

void AppSettingsController::Load(Progress& progress) {
    launchCount_ = progress.appState.launchCount;
    settings_ = progress.appState.appSettings;
}

void AppSettingsController::Save(Progress& progress) {
    progress.appState.launchCount = launchCount_;
    progress.appState.appSettings = settings_;
}

void AppSettingsController::Initialize() {
    settingsUIButton_.Initialize();
    buttonClick_ = settingsUIButton_.OnClick.Subscribe([this] { tasks_.Run(OpenPopupAsync({})); });
    ApplySettings(launchCount_ == 0);
    ++launchCount_;
}

void AppSettingsController::Deinitialize() {
    tasks_.Clear();
    settingsUIButton_.Deinitialize();
    buttonClick_.Dispose();
    popupChanges_.Clear();
    popup_ = nullptr;
    cameraService_.Deinitialize();
    overlay3dCameraService_.Deinitialize();
}

void AppSettingsController::ApplySettings(bool isFirstLaunch) {
    const SettingsData& offered = config_.SettingsData();
    if (isFirstLaunch) {
        settings_ = {.isMusicOn = offered.haveMusic,
                     .isSoundOn = offered.haveSound,
                     .isHapticOn = offered.haveHaptic,
                     .graphicsLevel = QualityLevel::High,
                     .fps = offered.highFps};
    }
    graphicsQualityHandler_.Initialize(settings_.graphicsLevel, settings_.fps, isFirstLaunch, offered);
    settings_.graphicsLevel = graphicsQualityHandler_.CurrentQualityLevel();
    overlay3dCameraService_.Initialize();
    AudioService::I()->SetMusicEnabled(settings_.isMusicOn && offered.haveMusic);
    AudioService::I()->SetSoundEnabled(settings_.isSoundOn && offered.haveSound);
    HapticService::I().SetHapticEnabled(settings_.isHapticOn && offered.haveHaptic);
    physics_.SetGravity({0, -offered.gravity, 0});
}

Engine::Task<> AppSettingsController::OpenPopupAsync(Engine::CancellationToken token) {
    if (!popup_) popup_ = co_await CreatePopupAsync(token);
    co_await popupService_.OpenAsync<SettingsPopup>(token);
}

Engine::Task<Engine::Ref<SettingsPopup>> AppSettingsController::CreatePopupAsync(
    Engine::CancellationToken token) {
    Engine::Ref<SettingsPopup> popup = co_await popupService_.GetAsync<SettingsPopup>(token);
    const SettingsData& offered = config_.SettingsData();
    popup->SetMusic(settings_.isMusicOn, offered.haveMusic);
    popup->SetSound(settings_.isSoundOn, offered.haveSound);
    popup->SetHaptic(settings_.isHapticOn, offered.haveHaptic);
    popup->SetGraphics(settings_.graphicsLevel > QualityLevel::Low, offered.haveGraphicSettings);
    popup->SetFps(settings_.fps > offered.lowFps, offered.haveFpsSettings);
    popup->Initialize();
    Follow(*popup);
    co_return popup;
}

void AppSettingsController::Follow(SettingsPopup& popup) {
    popupChanges_.Clear();
    popupChanges_ += popup.OnToggleMusic.Subscribe([this](bool isOn) {
        settings_.isMusicOn = isOn;
        AudioService::I()->SetMusicEnabled(isOn);
    });
    popupChanges_ += popup.OnToggleSound.Subscribe([this](bool isOn) {
        settings_.isSoundOn = isOn;
        AudioService::I()->SetSoundEnabled(isOn);
    });
    popupChanges_ += popup.OnToggleHaptic.Subscribe([this](bool isOn) {
        settings_.isHapticOn = isOn;
        HapticService::I().SetHapticEnabled(isOn);
    });
    popupChanges_ += popup.OnToggleGraphic.Subscribe([this](bool isHigh) { SetGraphics(isHigh); });
    popupChanges_ += popup.OnToggleFps.Subscribe([this](bool isHigh) { SetFps(isHigh); });
}

void AppSettingsController::SetGraphics(bool isHigh) {
    settings_.graphicsLevel = isHigh ? QualityLevel::High : QualityLevel::Low;
    graphicsQualityHandler_.SetGraphics(settings_.graphicsLevel);
    overlay3dCameraService_.Overlay3DCameraRefreshRt();
}

void AppSettingsController::SetFps(bool isHigh) {
    settings_.fps = isHigh ? config_.SettingsData().highFps : config_.SettingsData().lowFps;
    graphicsQualityHandler_.SetFps(settings_.fps);
}

}  // namespace Infrastructure
