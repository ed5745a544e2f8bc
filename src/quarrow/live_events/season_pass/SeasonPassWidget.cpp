#include "quarrow/live_events/season_pass/SeasonPassWidget.h"

#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::SeasonPass {

using namespace Infrastructure;

void SeasonPassWidget::SetLocked(bool isLocked) {
    GetHole().SetLocked(isLocked);
}

void SeasonPassWidget::SetProgress(float share) {
    progress_.Kill();
    shown_ = share;
    GetHole().SetFill(share);
}

void SeasonPassWidget::PlayAnimatedProgress(float share) {
    progress_.Kill();
    auto show = [this](float now) { GetHole().SetFill(shown_ = now); };
    progress_ = BroTween::Float(*this, show, shown_, share, Style::Motion::BarTime).SetUpdate(true).Play();
}

void SeasonPassWidget::SetNotifierCount(int count) {
    count > 0 ? GetHole().SetBadge(BadgeKind::News, std::to_string(count)) : GetHole().HideBadge();
}

SeasonPassWidget& BuildSeasonPassWidget(Engine::SceneObject& widget) {
    return widget.Add<SeasonPassWidget>(MainMenu::Widget::LayOut(widget, "pass"));
}

}  // namespace Features::SeasonPass
