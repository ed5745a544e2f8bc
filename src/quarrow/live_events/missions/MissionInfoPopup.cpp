#include "quarrow/live_events/missions/MissionInfoPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Missions {

using namespace Engine;
using namespace Infrastructure;

void MissionInfoPopup::OnInitialize() {
    const MissionCycleItemData* cycle = manager_->CurrentCycle();
    if (!cycle) return;
    pieces_.headerText->SetText(TextOf(cycle->eventNameKey));
    pieces_.infoText->SetText(TextOf(cycle->infoPopupLockKey));
    pieces_.iconImage->SetPicture(cycle->mainIconName);
}

void MissionInfoPopup::Tell(InfoStory& story) {
    story.Wait(0.4f);
    story.PopIn(pieces_.iconImage->Object());
    story.Wait(0.3f);
    story.PopIn(pieces_.infoText->Object());
}

MissionInfoPopup& BuildMissionInfoPopup(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Blue});
    Icon& icon = AddIcon(tray.Object(), {}, 360);
    Text& info = AddDescription(tray);
    return popup.Add<MissionInfoPopup>(MissionInfoPopup::Pieces{tray.Title(), info, icon});
}

}  // namespace Features::Missions
