#include "quarrow/live_events/missions/MissionWidget.h"

#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Missions {

void MissionWidget::SetLocked(bool isLocked) {
    GetHole().SetLocked(isLocked);
}

void MissionWidget::SetNews(int readyChests, bool isMissionDone) {
    SetNotifierActive(isMissionDone);
    counterNotifier_.Object().SetActive(readyChests > 0);
    counterNotifier_.SetText(std::to_string(readyChests));
}

MissionWidget& BuildMissionWidget(Engine::SceneObject& widget) {
    const MainMenu::Widget::Pieces pieces = MainMenu::Widget::LayOut(widget, "missions");
    constexpr float Inwards = 21;
    Infrastructure::Sign& counter = AddBadge(pieces.hole.Object(), Infrastructure::BadgeKind::Count);
    Engine::Place(counter).On(Engine::Spot::TopLeft, {Inwards, -Inwards});
    return widget.Add<MissionWidget>(pieces, counter);
}

}  // namespace Features::Missions
