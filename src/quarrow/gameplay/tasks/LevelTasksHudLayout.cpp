#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"
#include "quarrow/gameplay/hud/CountFx.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"
#include "quarrow/gameplay/tasks/TasksSlotUI.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float SlotSize = 132, SlotGap = 16;

}  // namespace

LevelTasksHud& BuildLevelTasksHud(SceneObject& hud) {
    SceneObject& root = Place(hud.AddInactiveChild("LevelTasks")).Fill();
    SceneObject& tray = Place(root.AddChild("Tray")).Size(0, 182).In(Spot::Top, {0, -176});
    tray.Add<Shape>([](Painter& paint, const Rect& rect) { Style::SlotTray(paint, rect); });
    tray.Add<HorizontalLayout>(Arrangement{.padding = {12, 12, 18, 32}});
    tray.Add<ContentSizeFitter>(true, false);

    // On the tray's corner, clear of the counters beside it and of the time above.
    Icon& difficulty = AddIcon(tray, "", 70);
    Place(difficulty).On(Spot::TopLeft, {32, -8});
    difficulty.Object().Add<LayoutElement>().SetIgnoresLayout(true);
    return root.Add<LevelTasksHud>(tray, tray.Add<CanvasGroup>(), difficulty);
}

TasksSlotUI& BuildTasksSlot(SceneObject& row) {
    // The gap belongs to the slot, so that it closes with it.
    SceneObject& object = Place(row.AddChild("Slot")).Size(SlotSize + SlotGap, SlotSize);
    Slot& slot = AddSlot(object, {.size = SlotSize, .kind = Style::SlotKind::InTray});
    return object.Add<TasksSlotUI>(slot, AddCountFx(object, slot.Object()));
}

}  // namespace Features::Level
