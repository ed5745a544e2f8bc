#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassTrackList.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SeasonPass {

using namespace Engine;
using namespace Infrastructure;

SeasonPassStatePopup::Pieces SeasonPassStatePopup::LayOut(SceneObject& popup) {
    constexpr float HeadHeight = 344;
    constexpr Edges Inside{27, 27, HeadHeight, 45};  // the tray's cream
    Tray& tray = AddBoard(AddPopupContent(popup));
    Pieces pieces{.tray = tray};
    pieces.timeTxt = AddCounter(tray.Object(), {.picture = "time-up", .width = 270, .height = 64});
    Place(*pieces.timeTxt).On(Spot::Top, {20, -124});

    SceneObject& progress = Place(tray.Object().AddChild("Progress")).Size(560, 124);
    pieces.rewardTrackProgress = progress;
    pieces.progressBar = AddBar(progress, {.width = 460});
    Place(*pieces.progressBar).On(Spot::Middle, {30, 0});
    pieces.stageIcon = AddHole(progress, 124, {});
    Place(*pieces.stageIcon).On(Spot::Left, {62, 0});
    pieces.stageTxt =
        AddText(pieces.stageIcon->Object(), {}, {.size = Style::HeadingText, .letters = Letters::Plain});
    pieces.premiumRequestBtn = AddButton(
        tray.Object(), {.tone = Tone::Purple, .size = Style::M, .width = 350, .picture = "premium"});
    pieces.premiumRequestBtn->Object().SetName("Activate");
    Place(*pieces.premiumRequestBtn).On(Spot::Top, {286, -234});
    pieces.premiumActivated = AddFlag(tray.Object(), {}, Tone::Purple);
    Place(*pieces.premiumActivated).On(Spot::Top, {280, -234});

    SceneObject& columns = Place(tray.Object().AddChild("Columns")).Fill(Inside);
    columns.SetAsFirstSibling();
    columns.Add<Shape>(PaintColumns).SetRaycastTarget(false);
    auto addHead = [&](float spot) -> Text& {
        Text& head = AddText(columns, {}, {.size = Style::HeadingText, .letters = Letters::White});
        Place(head).Size(400, ColumnHeadHeight).Stand({spot, 1}, Spot::Top);
        return head;
    };
    pieces.freeText = addHead(0.25f);
    pieces.premiumText = addHead(0.75f);
    Edges list = Inside;
    list.top += ColumnHeadHeight;
    ScrollView& window = AddBoardWindow(tray, list);
    window.Object().SetSiblingIndex(1);  // over the columns
    auto& steps = AddScrollElementList<int>(window, {.padding = Edges(0, 16)});
    pieces.track = steps.Object().Add<SeasonPassTrackList>(steps);
    return pieces;
}

}  // namespace Features::SeasonPass
