#include "quarrow/journey/menu/GameSceneUIService.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/economy/currency_hud/CurrencyUIController.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Infrastructure {

void GameSceneUIService::Initialize() {
    widgetManager_.HideWidgets();
    SetMainBgActive(false);
    mainUIProvider_.Hud().Part<Features::MainMenu::StartLevelButtonView>().Object().SetActive(false);
    popups_ = popupService_.OnChangeState.Subscribe(
        [this](PopupBase& popup, PopupState state) { MakeRoomFor(popup, state); });
}

void GameSceneUIService::Deinitialize() {
    popups_.Dispose();
    withCoins_.clear();
    FadeHud(0);
}

void GameSceneUIService::MakeRoomFor(PopupBase& popup, PopupState state) {
    if (state == PopupState::Opened) return;
    std::erase(withCoins_, &popup);
    const bool isComing = state == PopupState::BeginOpen;
    if (isComing && popup.Object().FindBelow<Features::Economy::CurrencyUIController>())
        withCoins_.push_back(&popup);
    FadeHud(0.2f);
}

void GameSceneUIService::FadeHud(float seconds) {
    auto& hud = mainUIProvider_.Hud().Part<Engine::CanvasGroup>();
    const float alpha = withCoins_.empty() ? 1 : 0;
    fade_.Kill();
    if (seconds > 0) {
        fade_ = BroTween::FadeCanvasGroup(hud, alpha, seconds).SetUpdate(true).Play();
    } else {
        hud.SetAlpha(alpha);
    }
}

void GameSceneUIService::SetMainBgActive(bool value) {
    mainUIProvider_.MetaSceneBgRoot().SetActive(value);
}

}  // namespace Infrastructure
