#include "quarrow/journey/settings/SettingsPopup.h"

#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/journey/settings/TextKeys.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/scenes/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"
#include "quarrow/words/LevelEvents.h"

namespace Infrastructure {

void SettingsPopup::Construct(SceneLoadController& sceneLoadController,
                              Features::Events::LeaveLevelRequest& leaveLevelRequest, SdkService& sdkService,
                              IPublisherSdk& advertisement, const BuildInformationService& buildInformation,
                              const ConfigProvider& configProvider,
                              PurchaseSystem::PurchaseManager* purchaseManager) {
    sceneLoadController_ = &sceneLoadController;
    leaveLevelRequest_ = &leaveLevelRequest;
    sdkService_ = &sdkService;
    advertisement_ = &advertisement;
    buildInformation_ = &buildInformation;
    configProvider_ = &configProvider;
    purchaseManager_ = purchaseManager;
}

void SettingsPopup::SetToggle(const Option& option, bool isOn, bool isActive) {
    option.row->Object().SetActive(isActive);
    if (isActive) option.toggle->SetIsOn(isOn);
}

void SettingsPopup::OnInitialize() {
    Localize();
    pieces_.withdrawConsent->Object().SetActive(advertisement_->IsGdprApplicable().value_or(false));

    Follow(pieces_.music, OnToggleMusic);
    Follow(pieces_.sound, OnToggleSound);
    Follow(pieces_.haptic, OnToggleHaptic);
    Follow(pieces_.graphics, OnToggleGraphic);
    Follow(pieces_.fps, OnToggleFps);
    changes_ += pieces_.withdrawConsent->OnClick.Subscribe([this] { advertisement_->RevokeGdprConsent(); });
    pieces_.restorePurchases->Object().SetActive(purchaseManager_ && purchaseManager_->HasStore());
    changes_ += pieces_.restorePurchases->OnClick.Subscribe([this] { purchaseManager_->RestorePurchases(); });
    changes_ += pieces_.support->OnClick.Subscribe([this] { sdkService_->OpenSupportPage(); });
    changes_ += pieces_.leaveLevel->OnClick.Subscribe([this] { LeaveLevel(); });
}

void SettingsPopup::Localize() {
    using namespace LocKeys;
    auto text = [](auto... keyAndValues) { return TextOf(keyAndValues...); };
    const SettingsData& settings = configProvider_->Get<SystemSettingsConfig>().SettingsData();
    pieces_.header->SetText(text(Settings::Title));
    pieces_.music.row->Label().SetText(text(Settings::Music));
    pieces_.sound.row->Label().SetText(text(Settings::Sound));
    pieces_.haptic.row->Label().SetText(text(Settings::Haptic));
    pieces_.graphics.row->Label().SetText(text(Settings::Quality));
    pieces_.fps.row->Label().SetText(
        text(Settings::Fps, std::to_string(settings.lowFps), std::to_string(settings.highFps)));
    pieces_.leaveLevel->SetText(text(Settings::LeaveLevel));
    pieces_.restorePurchases->SetText(text(Settings::RestorePurchases));
    pieces_.withdrawConsent->SetText(text(Settings::WithdrawConsent));
    pieces_.support->SetText(text(Support::SupportButton));
    pieces_.buildInfo->SetText(buildInformation_->GetBuildInfo());
}

void SettingsPopup::Follow(const Option& option, const Engine::Event<bool>& event) {
    changes_ += option.toggle->OnValueChanged.Subscribe([&event](bool isOn) {
        Vibrate(HapticType::LightImpact);
        event.Raise(isOn);
    });
}

void SettingsPopup::OnBeginOpen() {
    pieces_.leaveLevel->Object().SetActive(sceneLoadController_->IsShowQuitButton());
}

void SettingsPopup::LeaveLevel() {
    Close();
    leaveLevelRequest_->Execute();
}

void SettingsPopup::OnDispose() {
    for (auto* event : {&OnToggleMusic, &OnToggleSound, &OnToggleHaptic, &OnToggleGraphic, &OnToggleFps}) {
        event->Clear();
    }
}

SettingsPopup& BuildSettingsPopup(Engine::SceneObject& popup) {
    return popup.Add<SettingsPopup>(SettingsPopup::LayOut(popup));
}

}  // namespace Infrastructure
