#include "quarrow/live_events/competition/CompetitionWidget.h"

#include "engine/ui/Canvas.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Competition {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float PanelWay = 178;
constexpr float ShowDuration = 0.6f, TextScaleDuration = 0.3f, StayDuration = 0.7f;

}  // namespace

void CompetitionWidget::Show(const Look& look) {
    GetHole().SetLocked(look.isLocked);
    placeSign_.Object().SetActive(!look.place.empty());
    placeSign_.SetText("#" + look.place);
    if (look.newRewardCount > 0) {
        GetHole().SetBadge(BadgeKind::News, std::to_string(look.newRewardCount));
    } else {
        SetNotifierActive(look.isHighlighted);
    }
    if (!std::exchange(isHighlighted_, look.isHighlighted) && look.isHighlighted)
        Feel(SfxType::MissionClaim, HapticType::Selection);
}

Task<> CompetitionWidget::PlayPanelAsync(std::string text, std::string nextText, CancellationToken token) {
    SceneObject& root = panel_.mainRoot;
    struct Hidden {  // also when the menu is left meanwhile
        Ref<SceneObject> root;
        ~Hidden() {
            if (root) root->SetActive(false);
        }
    } hidden{root};
    // Towards the middle of the screen.
    const Rect screen = Object().FindAbove<Canvas>()->GetRectTransform().WorldRect();
    const float side = GetTransform().Position().x > screen.min.x + screen.size.x / 2 ? -1 : 1;
    const Vec2 in(0, 0), out(side * PanelWay, 0);
    root.Rectangle().SetAnchoredPosition(in);
    panel_.label.SetText(std::move(text));
    root.SetActive(true);
    static const Curve Pulse = Curve::Through({{0, 1}, {0.4f, 1.35f}, {1, 1}});
    co_await BroTween::Sequence()
        .SetUpdate(true)
        .Append(BroTween::AnchoredPosition(root.Rectangle(), in, out, ShowDuration).SetEase(Ease::OutBack))
        .AppendInterval(PanelChangeTime - ShowDuration)
        .AppendCallback(*this,
                        [this, nextText = std::move(nextText)] {
                            panel_.label.SetText(nextText);
                            pools_->Get<Pool::ParticlesPool>().Play(
                                Pool::PoolableParticleType::WinStreakSplash,
                                panel_.mainRoot.GetTransform().Position());
                            Feel(SfxType::MissionClaim, HapticType::Selection);
                        })
        .Append(BroTween::ScaleByCurve(panel_.label.GetTransform(), Vec3(1), TextScaleDuration, Pulse))
        .AppendInterval(StayDuration)
        .Append(BroTween::AnchoredPosition(root.Rectangle(), out, in, ShowDuration).SetEase(Ease::InBack))
        .Play()
        .ToAwaitable(BroTweenCancelBehaviour::Kill, std::move(token));
}

CompetitionWidget& BuildCompetitionWidget(SceneObject& widget) {
    SceneObject& panel = Place(widget.AddInactiveChild("Panel")).Size(190, 92);
    panel.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Pill(paint, rect); })
        .SetRaycastTarget(false);
    Text& label = AddText(panel, {}, {.letters = Letters::Plain});
    const MainMenu::Widget::Pieces pieces = MainMenu::Widget::LayOut(widget, "competition");
    Sign& place = AddSign(widget, {}, {46, 14, 66, Style::Tag}, {.size = 30});
    Place(place).On(Spot::TopLeft, {14, -14});
    return widget.Add<CompetitionWidget>(pieces, place, CompetitionWidget::Panel{panel, label});
}

}  // namespace Features::Competition
