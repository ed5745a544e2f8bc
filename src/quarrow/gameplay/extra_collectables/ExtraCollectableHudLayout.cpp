#include "engine/ui/Layout.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"
#include "quarrow/gameplay/hud/CountFx.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

// Down the left edge, beside the clock and the task list.
ExtraCollectableHud& BuildExtraCollectableHud(SceneObject& hud) {
    SceneObject& root = Place(hud.AddInactiveChild("ExtraCollectables")).Fill();
    SceneObject& column = Place(root.AddChild("Column")).Size(170, 600).In(Spot::TopLeft, {36, -64});
    column.Add<VerticalLayout>(Arrangement{.spacing = 28, .alignX = AlignX::Left, .alignY = AlignY::Top});
    return root.Add<ExtraCollectableHud>(column);
}

ExtraCollectableSlotUi& BuildExtraCollectableSlot(SceneObject& column) {
    SceneObject& slot = Place(column.AddChild("Slot")).Size(170, 64);
    Counter& counter = AddCounter(slot, {.width = 170, .height = 64});
    Place(counter.Label()).Fill({64, 16, 0, 0});
    Sign& checkmark = AddBadge(counter.Object(), BadgeKind::Done);
    Place(checkmark).On(Spot::Middle, {28, 0});
    return slot.Add<ExtraCollectableSlotUi>(counter, checkmark, AddCountFx(slot, counter.Object()));
}

}  // namespace Features::Level
