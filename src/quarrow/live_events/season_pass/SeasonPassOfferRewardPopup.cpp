#include "quarrow/live_events/season_pass/SeasonPassOfferRewardPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

void SeasonPassOfferRewardPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::SeasonPassOffer::SeasonPassOfferCompleteHeader));
    pieces_.descriptionTxt->SetText(TextOf(LocKeys::SeasonPassOffer::SeasonPassOfferCompleteRewardText));
    pieces_.continueBtn->SetText(TextOf(LocKeys::SeasonPass::StartEndPopupContinue));
}

SeasonPassOfferRewardPopup::Pieces SeasonPassOfferRewardPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.hasClose = false});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    AddIcon(tray.Object(), "pass", 360);
    pieces.descriptionTxt = AddDescription(tray);
    pieces.continueBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.continueBtn->Object().Add<PopupCloseButton>();
    return pieces;
}

SeasonPassOfferRewardPopup& BuildSeasonPassOfferRewardPopup(SceneObject& popup) {
    return popup.Add<SeasonPassOfferRewardPopup>(SeasonPassOfferRewardPopup::LayOut(popup));
}

}  // namespace Features::SeasonPass
