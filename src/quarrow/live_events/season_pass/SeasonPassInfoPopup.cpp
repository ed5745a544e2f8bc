#include "quarrow/live_events/season_pass/SeasonPassInfoPopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/social/profile/ProfilePicture.h"
#include "quarrow/toolkit/popups/InfoLine.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

void SeasonPassInfoPopup::Construct(const SeasonPassManager& manager,
                                    const SeasonPassOfferController* offerController,
                                    const PlayerProfile::PlayerProfileController& playerProfileController,
                                    const ConfigProvider& configProvider) {
    manager_ = &manager;
    offerController_ = offerController;
    playerProfileController_ = &playerProfileController;
    profiles_ = &configProvider.Get<PlayerProfile::PlayerProfileConfiguration>();
}

void SeasonPassInfoPopup::Tell(InfoStory& story) {
    using namespace LocKeys::SeasonPass;
    pieces_.headerText->SetText(TextOf(StatePopupHeader));
    const PlayerProfile::PlayerProfileData& profile = playerProfileController_->Profile();
    const auto looks = profiles_->Offered(profile.Looks());
    pieces_.profileContentView->Show(looks, *profiles_);
    PlayerProfile::WriteName(*pieces_.nameTxt, profile.displayName, profiles_->GetFont(looks.fontId));
    pieces_.premium->Object().SetActive((offerController_ && offerController_->IsOnSale()) ||
                                        manager_->State().isPremiumBought);
    for (auto [row, key] :
         {std::pair(&*pieces_.win, InfoWin), std::pair(&*pieces_.claim, InfoClaim),
          std::pair(&*pieces_.month, InfoMonth), std::pair(&*pieces_.premium, InfoPremium)}) {
        if (row->Object().ActiveSelf()) TellLine(story, *row, TextOf(key));
    }
}

SeasonPassInfoPopup::Pieces SeasonPassInfoPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.headerText = tray.Title();
    pieces.profileContentView = PlayerProfile::AddProfilePicture(tray.Object(), 220);
    pieces.nameTxt = AddText(tray.Object(), {}, {.size = Style::HeadingText});
    Place(*pieces.nameTxt).Size(740, 70);
    pieces.win = AddInfoLine(tray, "star");
    pieces.claim = AddInfoLine(tray, "box");
    pieces.month = AddInfoLine(tray, "calendar");
    pieces.premium = AddInfoLine(tray, "premium");
    return pieces;
}

SeasonPassInfoPopup& BuildSeasonPassInfoPopup(SceneObject& popup) {
    return popup.Add<SeasonPassInfoPopup>(SeasonPassInfoPopup::LayOut(popup));
}

}  // namespace Features::SeasonPass
