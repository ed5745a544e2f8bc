/*
 * Fills the popup of a won level and passes its click on. OnInitialize sets the fixed texts and
 * subscribes the button, SetUp brings the values and the callback, and OnBeginOpen readies the
 * button for each opening. The click looks nextCallback_ up only when it comes, so a later SetUp
 * replaces what it does.
 */
#include "quarrow/gameplay/level_end/LevelCompletePopup.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/liveops/win_streak/WinStreakUIPanel.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Infrastructure;

void LevelCompletePopup::SetUp(std::string coins, std::string time, const std::vector<std::string>& pictures,
                               std::function<void()> nextCallback) {
    pieces_.coinsText->SetText("+" + coins);
    pieces_.timeTxt->SetText(std::move(time));
    ShowHeap(*pieces_.heap, pictures);
    nextCallback_ = std::move(nextCallback);
}

void LevelCompletePopup::OnInitialize() {
    const auto& texts = LocalizationService::I();
    pieces_.header->SetText(texts.Get(LocKeys::CompletePopup::Header));
    pieces_.agreeBtn->SetText(texts.Get(LocKeys::CompletePopup::Btn));
    click_ = pieces_.agreeBtn->OnClick.Subscribe([this] {
        // Off before the callback runs, so that a second tap can't call it again; OnBeginOpen
        // turns it back on.
        pieces_.agreeBtn->SetInteractable(false);
        if (nextCallback_) nextCallback_();
    });
}

void LevelCompletePopup::OnBeginOpen() {
    pieces_.agreeBtn->SetInteractable(true);
    pieces_.winStreakPanel->RefreshStateAnimated();
    AudioService::I()->PlaySfx(SfxType::LevelCompletePopupOpen, false);
}

LevelCompletePopup& BuildLevelCompletePopup(Engine::SceneObject& popup) {
    return popup.Add<LevelCompletePopup>(LevelCompletePopup::LayOut(popup));
}

}  // namespace Features::Level
