#include "quarrow/live_events/reward_track/RewardTrackInfoPopup.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/TextKeys.h"
#include "quarrow/toolkit/popups/InfoLine.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::RewardTrack {

using namespace Engine;
using namespace Infrastructure;

void RewardTrackInfoPopup::Tell(InfoStory& story) {
    using namespace LocKeys::RewardTrack;
    pieces_.tray->Title().SetText(TextOf(StateHeader));
    pieces_.eat->Picture().SetPicture(
        configProvider_->Get<Level::CollectablesConfig>().IconName(track_->GetCurrentTargetConfig().item));
    TellLine(story, *pieces_.eat, TextOf(InfoEat));
    TellLine(story, *pieces_.win, TextOf(InfoWin));
    TellLine(story, *pieces_.change, TextOf(InfoChange));
}

RewardTrackInfoPopup::Pieces RewardTrackInfoPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Orange});
    Pieces pieces{.tray = tray};
    pieces.eat = AddInfoLine(tray, "star");
    pieces.win = AddInfoLine(tray, "box");
    pieces.change = AddInfoLine(tray, "calendar");
    return pieces;
}

RewardTrackInfoPopup& BuildRewardTrackInfoPopup(SceneObject& popup) {
    return popup.Add<RewardTrackInfoPopup>(RewardTrackInfoPopup::LayOut(popup));
}

}  // namespace Features::RewardTrack
