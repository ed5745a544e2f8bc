#include "quarrow/gameplay/super_speed/SuperSpeedWidget.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/super_speed/SuperSpeedInfoPopup.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SuperSpeed {

using namespace Engine;
using namespace Infrastructure;

void SuperSpeedWidget::Construct(const SuperSpeedController& superSpeed, PopupService& popupService,
                                 TooltipService& tooltipService) {
    superSpeed_ = &superSpeed;
    popupService_ = &popupService;
    tooltipService_ = &tooltipService;
    click_ = pieces_.button.OnClick.Subscribe([this] { OnClick(); });
}

void SuperSpeedWidget::Refresh() {
    bool isUnlocked = superSpeed_->IsUnlocked();
    Object().SetActive(superSpeed_->IsFeatureEnabled() && superSpeed_->IsAnnounced());
    pieces_.icon.SetAlpha(isUnlocked ? 1 : 0.35f);
    pieces_.lock.Object().SetActive(!isUnlocked);
    pieces_.lockedTxt.Object().SetActive(!isUnlocked);
    pieces_.steps.Object().SetActive(isUnlocked);
    pieces_.steps.SetSteps(superSpeed_->MaxWinCount(), superSpeed_->WinCount());
}

void SuperSpeedWidget::OnClick() {
    if (superSpeed_->IsUnlocked()) {
        tasks_.Run([](PopupService& popups) -> Task<> {
            co_await popups.OpenAsync<SuperSpeedInfoPopup>();
        }(*popupService_));
        return;
    }
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue)) {
        tip->Show(LocalizationService::I().Get(LocKeys::PreBoosterPopup::SuperSpeedWidgetTooltip,
                                               std::to_string(superSpeed_->UnlockLevel())),
                  GetRectTransform());
    }
}

SuperSpeedWidget& AddSuperSpeedWidget(SceneObject& parent, float width) {
    const auto& texts = LocalizationService::I();
    SceneObject& card = AddCard(parent, {width, 142}).Object();
    card.SetName("SuperSpeed");
    Icon& icon = AddIcon(card, "super-speed", 96);
    Place(icon).In(Spot::Left, {24, 0});
    Icon& lock = AddIcon(icon.Object(), "lock", 70);
    Text& name = AddText(card, texts.Get(LocKeys::SuperSpeedInfoPopup::Header),
                         {.size = 36, .weight = Style::SemiBold, .align = AlignX::Left});
    Place(name).FillTop(50, {140, 24, 22, 0});
    Text& locked = AddText(
        card, texts.Get(LocKeys::Common::Locked),
        {.size = Style::NoteText, .color = Style::SoftInk, .weight = Style::SemiBold, .align = AlignX::Left});
    Place(locked).FillBottom(44, {140, 24, 0, 22});
    Steps& steps = AddSteps(card, width - 164, 1);
    Place(steps).In(Spot::BottomLeft, {140, 26});
    return card.Add<SuperSpeedWidget>(
        SuperSpeedWidget::Pieces{card.Add<CustomButton>(), icon, lock, steps, locked});
}

}  // namespace Features::SuperSpeed
