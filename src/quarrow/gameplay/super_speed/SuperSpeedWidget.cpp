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

namespace {

constexpr int MostSteps = 8;  // in a line, beside the count

}  // namespace

void SuperSpeedWidget::Construct(const SuperSpeedController& superSpeed, PopupService& popupService,
                                 TooltipService& tooltipService) {
    superSpeed_ = &superSpeed;
    popupService_ = &popupService;
    tooltipService_ = &tooltipService;
    click_ = card_.Button().OnClick.Subscribe([this] { OnClick(); });
}

void SuperSpeedWidget::Refresh() {
    Object().SetActive(superSpeed_->IsFeatureEnabled() && superSpeed_->IsAnnounced());
    card_.SetLocked(!superSpeed_->IsUnlocked(), TextOf(LocKeys::Common::Locked));
    card_.GetSteps().SetSteps(superSpeed_->MaxWinCount(), superSpeed_->WinCount());
    if (superSpeed_->MaxWinCount() > MostSteps) card_.GetSteps().Object().SetActive(false);
    card_.Count().SetText(fmt::format("{}/{}", superSpeed_->WinCount(), superSpeed_->MaxWinCount()));
}

void SuperSpeedWidget::OnClick() {
    if (superSpeed_->IsUnlocked()) {
        tasks_.Run([](PopupService& popups) -> Task<> {
            co_await popups.OpenAsync<SuperSpeedInfoPopup>();
        }(*popupService_));
        return;
    }
    if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue)) {
        tip->Show(TextOf(LocKeys::PreBoosterPopup::SuperSpeedWidgetTooltip,
                         std::to_string(superSpeed_->UnlockLevel())),
                  GetRectTransform());
    }
}

SuperSpeedWidget& AddSuperSpeedWidget(SceneObject& parent, float width) {
    StepsCard& card = AddStepsCard(
        parent,
        {.width = width, .picture = "super-speed", .name = TextOf(LocKeys::SuperSpeedInfoPopup::Header)});
    card.Object().SetName("SuperSpeed");
    constexpr float Left = 140, Right = 24, RoomForCount = 84;
    Place(card.Count()).FillBottom(50, {Left, Right, 0, 18});
    Place(card.GetSteps()).FillBottom(34, {Left, Right + RoomForCount, 0, 26});
    return card.Object().Add<SuperSpeedWidget>(card);
}

}  // namespace Features::SuperSpeed
