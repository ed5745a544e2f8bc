#include "quarrow/gameplay/super_speed/SuperSpeedWidget.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/super_speed/SuperSpeedInfoPopup.h"
#include "quarrow/gameplay/super_speed/TextKeys.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SuperSpeed {

using namespace Engine;
using namespace Infrastructure;

void SuperSpeedWidget::Construct(const SuperSpeedController& superSpeed, PopupService& popupService,
                                 TooltipService& tooltipService) {
    superSpeed_ = &superSpeed;
    popupService_ = &popupService;
    tooltipService_ = &tooltipService;
    click_ = card_.Button().OnClick.Subscribe([this] { OnClick(); });
}

void SuperSpeedWidget::Refresh() {
    Object().SetActive(superSpeed_->IsFeatureEnabled() && superSpeed_->IsAnnounced());
    card_.SetLocked(!superSpeed_->IsUnlocked(), Infrastructure::TextOf(LocKeys::Common::Locked));
    card_.GetSteps().SetSteps(superSpeed_->MaxWinCount(), superSpeed_->WinCount());
}

void SuperSpeedWidget::OnClick() {
    if (superSpeed_->IsUnlocked()) {
        tasks_.Run([](PopupService& popups) -> Task<> {
            co_await popups.OpenAsync<SuperSpeedInfoPopup>();
        }(*popupService_));
        return;
    }
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue)) {
        tip->Show(Infrastructure::TextOf(LocKeys::PreBoosterPopup::SuperSpeedWidgetTooltip,
                                         std::to_string(superSpeed_->UnlockLevel())),
                  GetRectTransform());
    }
}

SuperSpeedWidget& AddSuperSpeedWidget(SceneObject& parent, float width) {
    StepsCard& card =
        AddStepsCard(parent, {.width = width,
                              .picture = "super-speed",
                              .name = Infrastructure::TextOf(LocKeys::SuperSpeedInfoPopup::Header)});
    card.Object().SetName("SuperSpeed");
    return card.Object().Add<SuperSpeedWidget>(card);
}

}  // namespace Features::SuperSpeed
