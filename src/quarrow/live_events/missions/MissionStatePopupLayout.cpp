#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/missions/MissionStatePopup.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Missions {

using namespace Engine;
using namespace Infrastructure;

MissionStatePopup::Pieces MissionStatePopup::LayOut(SceneObject& popup) {
    constexpr float Width = 888;
    constexpr int SlotCount = 4;
    Tray& tray = AddBoard(AddPopupContent(popup), Tone::Blue);
    Pieces pieces{.tray = tray};

    SceneObject& stage = Place(tray.Object().AddChild("Stage")).Size(Width, 280).On(Spot::Top, {0, -236});
    stage.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Slot(paint, rect); })
        .SetRaycastTarget(false);
    pieces.character = AddMissionCharacter(stage);
    Place(*pieces.character).On(Spot::Middle, {0, -24});
    pieces.timerText = AddCounter(tray.Object(), {.picture = "time-up", .width = 270, .height = 64});
    Place(*pieces.timerText).On(Spot::Top, {20, -124});

    pieces.progressSlider = AddBar(tray.Object(), {.width = 800});
    Place(*pieces.progressSlider).On(Spot::Top, {30, -430});
    pieces.currencyIcon = AddIcon(tray.Object(), {}, 110);
    Place(*pieces.currencyIcon).On(Spot::Top, {-390, -430});
    pieces.chests = tray.Object().AddChild("Chests");
    Place(*pieces.chests).Size(Width, 180).On(Spot::Top, {0, -570});

    std::vector<std::string> names;
    for (int i = 1; i <= MissionStages::StagesMax; ++i)
        names.push_back(TextOf(LocKeys::Missions::MissionStatePopupTabButtonTitle, std::to_string(i)));
    pieces.tabs = AddTabs(tray.Object(), names, 160);
    Place(*pieces.tabs).On(Spot::Top, {0, -730});
    for (int i = 0; i < SlotCount; ++i) {
        auto& slot = AddMissionSlot(tray.Object());
        Place(slot).On(Spot::Top, {0, -882 - 206.0f * static_cast<float>(i)});
        pieces.slots.push_back(slot);
    }
    return pieces;
}

}  // namespace Features::Missions
