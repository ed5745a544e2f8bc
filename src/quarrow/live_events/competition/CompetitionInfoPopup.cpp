#include "quarrow/live_events/competition/CompetitionInfoPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/competition/TextKeys.h"
#include "quarrow/toolkit/popups/InfoLine.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Competition {

using namespace Engine;
using namespace Infrastructure;

// ---- The invitation

CompetitionBeginPopup::Pieces CompetitionBeginPopup::LayOut(SceneObject& popup) {
    Tray& tray =
        AddTray(AddPopupContent(popup), {.size = {900, 1080}, .tone = Tone::Orange, .hasClose = false});
    Pieces pieces{.tray = tray};
    Place(AddIcon(tray.Object(), "competition", 380)).On(Spot::Top, {0, -330});
    for (float side : {-1.0f, 1.0f})
        Place(AddIcon(tray.Object(), "competition-point", 170)).On(Spot::Top, {side * 250, -460});
    pieces.descriptionTxt = AddText(tray.Object(), {}, {.size = 66});
    Place(*pieces.descriptionTxt).FillTop(220, {90, 90, 570, 0});
    pieces.button = AddButton(tray.Object(), {.size = Style::L, .width = 560});
    pieces.button->Object().Add<PopupCloseButton>();
    Place(*pieces.button).In(Spot::Bottom, {0, 84});
    return pieces;
}

void CompetitionBeginPopup::OnInitialize() {
    pieces_.tray->Title().SetText(TextOf(LocKeys::Competition::BeginPopupHeader));
    pieces_.descriptionTxt->SetText(TextOf(LocKeys::Competition::BeginPopupDescr));
    pieces_.button->SetText(TextOf(LocKeys::Competition::BeginPopupButton));
}

CompetitionBeginPopup& BuildCompetitionBeginPopup(SceneObject& popup) {
    return popup.Add<CompetitionBeginPopup>(CompetitionBeginPopup::LayOut(popup));
}

// ---- How it works

CompetitionInfoPopup::Pieces CompetitionInfoPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Orange});
    Pieces pieces{.tray = tray};
    for (const char* picture : {"competition-point", "streak", "box"})
        pieces.lines.emplace_back(AddInfoLine(tray, picture));
    return pieces;
}

void CompetitionInfoPopup::Tell(InfoStory& story) {
    using namespace LocKeys::Competition;
    constexpr std::string_view Lines[] = {BeginPopupDescr, MultiTooltip1, InfoRewardTrack};
    pieces_.tray->Title().SetText(TextOf(StatePopupHeader));
    for (size_t i = 0; i < pieces_.lines.size(); ++i) TellLine(story, *pieces_.lines[i], TextOf(Lines[i]));
}

CompetitionInfoPopup& BuildCompetitionInfoPopup(SceneObject& popup) {
    return popup.Add<CompetitionInfoPopup>(CompetitionInfoPopup::LayOut(popup));
}

}  // namespace Features::Competition
