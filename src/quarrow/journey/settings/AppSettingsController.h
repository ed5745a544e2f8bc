// What the player chose: music, sound, vibration, picture quality, frame rate. Keeps it between runs, applies
// it when the game starts, and opens the settings popup. Which of these the game offers at all is for the
// system settings to say. The first launch takes what the game has to offer and what the device can do.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/save/Progress.h"

namespace Engine {
class PhysicsWorld;
}

namespace Infrastructure {

class CameraService;
class Overlay3dCameraService;
class ConfigProvider;
class GraphicsQualityHandler;
class MainUIProvider;
class PopupService;
class SettingsPopup;
class SettingsUIButton;
class SystemSettingsConfig;

class AppSettingsController final : public ISystemInitializable,
                                    public ISystemDeinitializable,
                                    public ISavable {
public:
    AppSettingsController(const ConfigProvider& configProvider,
                          GraphicsQualityHandler& graphicsQualityHandler, CameraService& cameraService,
                          Overlay3dCameraService& overlay3dCameraService, Engine::PhysicsWorld& physics,
                          const MainUIProvider& uiProvider, PopupService& popupService);

    void Load(Progress& progress) override;
    void Save(Progress& progress) override;
    void Initialize() override;
    void Deinitialize() override;

    // Also opens by itself over a level that was interrupted.
    Engine::Task<> OpenPopupAsync(Engine::CancellationToken token);

private:
    void ApplySettings(bool isFirstLaunch);
    Engine::Task<Engine::Ref<SettingsPopup>> CreatePopupAsync(Engine::CancellationToken token);
    void Follow(SettingsPopup& popup);
    void SetGraphics(bool isHigh);
    void SetFps(bool isHigh);

    const SystemSettingsConfig& config_;
    GraphicsQualityHandler& graphicsQualityHandler_;
    CameraService& cameraService_;
    Overlay3dCameraService& overlay3dCameraService_;
    Engine::PhysicsWorld& physics_;
    SettingsUIButton& settingsUIButton_;
    PopupService& popupService_;

    AppSettingsData settings_;
    int launchCount_ = 0;
    Engine::Ref<SettingsPopup> popup_;
    Engine::Subscriptions popupChanges_;
    Engine::Subscription buttonClick_;
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure
