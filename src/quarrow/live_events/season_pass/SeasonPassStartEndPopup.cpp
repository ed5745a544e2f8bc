#include "quarrow/live_events/season_pass/SeasonPassStartEndPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/shop/PurchaseRewardGridView.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/EverySecond.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

void SeasonPassStartEndPopup::SetStart(std::vector<Economy::RewardItemVisualData> prizes, double timeLeft) {
    isStartState_ = true;
    prizes_ = std::move(prizes);
    timeLeft_ = timeLeft;
}

void SeasonPassStartEndPopup::OnInitialize() {
    using namespace LocKeys::SeasonPass;
    pieces_.headerText->SetText(TextOf(StartEndPopupHeader));
    pieces_.bodyText->SetText(TextOf(isStartState_ ? StartEndPopupBodyStart : StartEndPopupBodyEnd));
    pieces_.image->SetPicture(isStartState_ ? "pass" : "party");
    pieces_.prizes->Show(prizes_);
    pieces_.timerText->SetText(TextOf(StartEndPopupFinish));
    pieces_.button->SetText(TextOf(StartEndPopupContinue));
    if (!isStartState_) return;
    pieces_.timerText->Object().Add<EverySecond>([this] {
        pieces_.timerText->SetText(TimeUtils::GetTimeStringForWidget(timeLeft_));
        timeLeft_ = std::max(timeLeft_ - 1, 0.0);
    });
}

SeasonPassStartEndPopup::Pieces SeasonPassStartEndPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.hasClose = false});
    Pieces pieces;
    pieces.headerText = tray.Title();
    pieces.image = AddHole(tray.Object(), 280, {}).Picture();
    pieces.timerText = AddCounter(tray.Object(), {.picture = "time-up", .height = 64});
    pieces.bodyText = AddDescription(tray);
    pieces.prizes = ShopUi::AddRewardGrid(tray);
    pieces.button = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.button->Object().Add<PopupCloseButton>();
    return pieces;
}

SeasonPassStartEndPopup& BuildSeasonPassStartEndPopup(SceneObject& popup) {
    return popup.Add<SeasonPassStartEndPopup>(SeasonPassStartEndPopup::LayOut(popup));
}

}  // namespace Features::SeasonPass
