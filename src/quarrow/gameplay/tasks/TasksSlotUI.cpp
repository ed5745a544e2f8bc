#include "quarrow/gameplay/tasks/TasksSlotUI.h"

#include "engine/ui/Text.h"
#include "quarrow/core/device/AudioService.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

constexpr float BounceDuration = 0.3f;
// An empty slot stands with its tick for a moment, then shrinks and closes the gap.
constexpr float TickTime = 0.5f, ScaleDuration = 0.35f, ShrinkDuration = 0.3f;

}  // namespace

TasksSlotUI::TasksSlotUI(const Pieces& pieces)
    : pieces_(pieces),
      bounceCurve_(Curve::Through({{0, 1}, {0.35f, 1.18f}, {0.7f, 0.96f}, {1, 1}})),
      scaleCurve_(Curve::Through({{0, 0}, {0.25f, -0.12f}, {1, 1}})) {}

void TasksSlotUI::SetUp(const Sprite* iconValue, int countValue) {
    pieces_.icon.SetPaint([iconValue](Painter& paint, const Rect& rect) {
        if (iconValue) Style::Picture(paint, *iconValue, rect);
    });
    pieces_.root.GetTransform().SetLocalScale(1);
    GetRectTransform().SetWidth(Width);
    pieces_.checkMark.SetActive(false);
    pieces_.count.SetText(std::to_string(countValue));
    pieces_.count.Object().SetActive(countValue > 0);
}

void TasksSlotUI::Refresh(int value) {
    pieces_.count.SetText(std::to_string(value));
    if (value == 0) PlayDissapear();
}

void TasksSlotUI::PlayCountFx() {
    if (bounceTween_.TryPlay()) return;
    bounceTween_.Kill();
    bounceTween_ = BroTween::ScaleByCurve(pieces_.root.GetTransform(), Vec3(1), BounceDuration, bounceCurve_)
                       .SetAutoKill(false)
                       .Play();
}

void TasksSlotUI::PlayDissapear() {
    pieces_.count.Object().SetActive(false);
    pieces_.checkMark.SetActive(true);
    Infrastructure::AudioService::I()->PlaySfx(Infrastructure::SfxType::TaskSlotComplete, false);
    Vec2 size = GetRectTransform().Size();
    shrinkSequence_.Kill();
    shrinkSequence_ =
        BroTween::Sequence()
            .SetUpdate(true)
            .AppendInterval(TickTime)
            .Append(BroTween::Scale(pieces_.root.GetTransform(), Vec3(0), ScaleDuration).SetEase(scaleCurve_))
            .Insert(TickTime, BroTween::RectSizeDelta(GetRectTransform(), {0, size.y}, ShrinkDuration))
            .AppendCallback(*this, [this] { Object().SetActive(false); })
            .Play();
}

RectTransform& TasksSlotUI::IconRect() const {
    return pieces_.icon.GetRectTransform();
}

void TasksSlotUI::OnDisabled() {
    bounceTween_.Kill();
    shrinkSequence_.Kill();
}

}  // namespace Features::Level
