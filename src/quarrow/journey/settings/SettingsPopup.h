// The popup behind the settings button: five switches, the way to the publisher's support and out of a level.
// It keeps no settings; AppSettingsController gives them in SetToggle and listens to each change.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Engine {
class Toggle;
}
namespace Features::Events {
class LeaveLevelRequest;
}

namespace Infrastructure::PurchaseSystem {
class PurchaseManager;
}

namespace Infrastructure {

class BuildInformationService;
class ConfigProvider;
class GameButton;
class IPublisherSdk;
class LinkButton;
class Row;
class SceneLoadController;
class SdkService;

class SettingsPopup final : public PopupBase {
public:
    // A row with its switch.
    struct Option {
        Engine::Ref<Row> row;
        Engine::Ref<Engine::Toggle> toggle;
    };
    struct Pieces {
        Engine::Ref<Engine::Text> header;
        Option music, sound, haptic, graphics, fps;
        Engine::Ref<GameButton> support, leaveLevel;
        Engine::Ref<LinkButton> restorePurchases, withdrawConsent;
        Engine::Ref<Engine::Text> buildInfo;
    };
    // What it looks like: SettingsPopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);

    explicit SettingsPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(SceneLoadController& sceneLoadController,
                   Features::Events::LeaveLevelRequest& leaveLevelRequest, SdkService& sdkService,
                   IPublisherSdk& advertisement, const BuildInformationService& buildInformation,
                   const ConfigProvider& configProvider, PurchaseSystem::PurchaseManager* purchaseManager);

    Engine::Event<bool> OnToggleMusic, OnToggleSound, OnToggleHaptic, OnToggleGraphic, OnToggleFps;

    // What the game does not offer has no row, and its switch stays as it is.
    void SetMusic(bool isOn, bool isActive) { SetToggle(pieces_.music, isOn, isActive); }
    void SetSound(bool isOn, bool isActive) { SetToggle(pieces_.sound, isOn, isActive); }
    void SetHaptic(bool isOn, bool isActive) { SetToggle(pieces_.haptic, isOn, isActive); }
    void SetGraphics(bool isOn, bool isActive) { SetToggle(pieces_.graphics, isOn, isActive); }
    void SetFps(bool isOn, bool isActive) { SetToggle(pieces_.fps, isOn, isActive); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { changes_.Clear(); }
    void OnDispose() override;
    void OnBeginOpen() override;

    static void SetToggle(const Option& option, bool isOn, bool isActive);
    void Localize();
    void Follow(const Option& option, const Engine::Event<bool>& event);
    void LeaveLevel();

    Pieces pieces_;
    Engine::Subscriptions changes_;
    SceneLoadController* sceneLoadController_ = nullptr;
    Features::Events::LeaveLevelRequest* leaveLevelRequest_ = nullptr;
    SdkService* sdkService_ = nullptr;
    IPublisherSdk* advertisement_ = nullptr;
    const BuildInformationService* buildInformation_ = nullptr;
    const ConfigProvider* configProvider_ = nullptr;
    PurchaseSystem::PurchaseManager* purchaseManager_ = nullptr;
};

SettingsPopup& BuildSettingsPopup(Engine::SceneObject& popup);

}  // namespace Infrastructure
