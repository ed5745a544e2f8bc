#include "quarrow/live_events/missions/MissionWidget.h"

#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Missions {

void MissionWidget::SetLocked(bool isLocked) {
    GetHole().SetLocked(isLocked);
}

void MissionWidget::SetNews(int readyChests, bool isMissionDone) {
    if (readyChests > 0) {
        GetHole().SetBadge(Infrastructure::BadgeKind::News, std::to_string(readyChests));
    } else {
        SetNotifierActive(isMissionDone);
    }
}

MissionWidget& BuildMissionWidget(Engine::SceneObject& widget) {
    return widget.Add<MissionWidget>(MainMenu::Widget::LayOut(widget, "missions"));
}

}  // namespace Features::Missions
