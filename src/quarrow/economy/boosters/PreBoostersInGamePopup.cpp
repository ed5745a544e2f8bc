#include "quarrow/economy/boosters/PreBoostersInGamePopup.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Boosters {

using namespace Engine;
using namespace Infrastructure;

PreBoostersInGamePopup::Pieces PreBoostersInGamePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red});
    Pieces pieces;
    pieces.levelFailedTxt = tray.Title();
    pieces.closeButton = tray.Close();
    pieces.levelTxt = AddText(tray.Object(), {}, {.size = Style::HeadingText});
    Place(*pieces.levelTxt).Size(740, 80);
    AddIcon(tray.Object(), "life-broken", 260);
    pieces.startButton = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    return pieces;
}

void PreBoostersInGamePopup::SetUp(int level, std::function<void()> onStart, std::function<void()> onClose) {
    pieces_.levelTxt->SetText(LocalizationService::I().Get(LocKeys::Boosters::Level, std::to_string(level)));
    onStart_ = std::move(onStart);
    onClose_ = std::move(onClose);
}

void PreBoostersInGamePopup::OnInitialize() {
    const auto& texts = LocalizationService::I();
    pieces_.levelFailedTxt->SetText(texts.Get(LocKeys::PreBoosterPopup::LevelFailed));
    pieces_.startButton->SetText(texts.Get(LocKeys::PreBoosterPopup::RetryButton));
}

void PreBoostersInGamePopup::SubscribeButtons() {
    clicks_ += pieces_.startButton->OnClick.Subscribe([this] {
        if (onStart_) onStart_();
    });
    clicks_ += pieces_.closeButton->OnClick.Subscribe([this] {
        if (onClose_) onClose_();
    });
}

PreBoostersInGamePopup& BuildPreBoostersInGamePopup(SceneObject& popup) {
    return popup.Add<PreBoostersInGamePopup>(PreBoostersInGamePopup::LayOut(popup));
}

}  // namespace Features::Boosters
