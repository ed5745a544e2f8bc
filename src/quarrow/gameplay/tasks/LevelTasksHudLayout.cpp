#include "engine/ui/Layout.h"
#include "engine/ui/Place.h"
#include "engine/ui/Text.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"
#include "quarrow/gameplay/tasks/TasksSlotUI.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Features::Level {

using namespace Engine;

LevelTasksHud& BuildLevelTasksHud(SceneObject& hud, const SpriteAtlas& pictures) {
    SceneObject& root = Place(hud.AddInactiveChild("LevelTasks")).Fill();

    SceneObject& tray = Place(root.AddChild("Tray")).Size(0, 182).Stand(Spot::Top, Spot::Top, {0, -176});
    tray.Add<Shape>([](Painter& paint, const Rect& rect) { Style::SlotTray(paint, rect); });
    tray.Add<HorizontalLayout>(Arrangement{.padding = {12, 12, 18, 32}});
    tray.Add<ContentSizeFitter>(true, false);

    // On the tray's edge, outside the row.
    SceneObject& difficulty = Place(tray.AddChild("Difficulty")).Size(76).On(Spot::TopLeft, {14, -8});
    difficulty.Add<LayoutElement>().SetIgnoresLayout(true);
    auto& picture = difficulty.Add<Shape>(nullptr);
    picture.SetRaycastTarget(false);

    return root.Add<LevelTasksHud>(LevelTasksHud::Pieces{tray, picture}, pictures);
}

TasksSlotUI& BuildTasksSlot(SceneObject& row, const SpriteAtlas& pictures) {
    SceneObject& slot = Place(row.AddChild("Slot")).Size(TasksSlotUI::Width, 132);
    SceneObject& root = Place(slot.AddChild("Root")).Size(132);
    root.Add<Shape>(
        [](Painter& paint, const Rect& rect) { Style::Slot(paint, rect, Style::SlotKind::InTray); });
    auto& icon = Place(root.AddChild("Icon")).Size(104).On(Spot::Middle, {0, 4}).Add<Shape>(nullptr);

    TextLook look = Style::WhiteText(Style::HeadingText);
    look.alignX = AlignX::Right;
    auto& count = Place(root.AddChild("Count"))
                      .Size(124, 60)
                      .On(Spot::Bottom, {0, 22})
                      .Add<Text>("", TextStyle{.size = Style::HeadingText}, look);

    SceneObject& checkMark = Place(root.AddChild("CheckMark")).Size(56).On(Spot::BottomRight, {-28, 26});
    if (const Sprite* tick = pictures.Find("tick")) {
        checkMark.Add<Shape>(
            [tick](Painter& paint, const Rect& rect) { Style::TickBadge(paint, rect, *tick); });
    }
    return slot.Add<TasksSlotUI>(TasksSlotUI::Pieces{root, icon, count, checkMark});
}

}  // namespace Features::Level
