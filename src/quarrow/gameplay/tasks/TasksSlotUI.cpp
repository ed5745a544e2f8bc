#include "quarrow/gameplay/tasks/TasksSlotUI.h"

#include "quarrow/core/device/AudioService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

constexpr float BounceDuration = 0.3f;
// An empty slot stands with its tick for a moment, then shrinks and closes the gap.
constexpr float TickTime = 0.5f, ScaleDuration = 0.35f, ShrinkDuration = 0.3f;

}  // namespace

TasksSlotUI::TasksSlotUI(Infrastructure::Slot& root)
    : root_(root),
      bounceCurve_(Curve::Through({{0, 1}, {0.35f, 1.18f}, {0.7f, 0.96f}, {1, 1}})),
      scaleCurve_(Curve::Through({{0, 0}, {0.25f, -0.12f}, {1, 1}})) {}

void TasksSlotUI::SetUp(std::string iconValue, int countValue) {
    root_.SetPicture(std::move(iconValue));
    root_.SetAmount(std::to_string(countValue));
}

void TasksSlotUI::Refresh(int value) {
    root_.SetAmount(std::to_string(value));
    if (value == 0) PlayDissapear();
}

void TasksSlotUI::PlayCountFx() {
    if (bounceTween_.TryPlay()) return;
    bounceTween_.Kill();
    bounceTween_ = BroTween::ScaleByCurve(root_.GetTransform(), Vec3(1), BounceDuration, bounceCurve_)
                       .SetAutoKill(false)
                       .Play();
}

void TasksSlotUI::PlayDissapear() {
    root_.SetDone(true);
    Infrastructure::AudioService::I()->PlaySfx(Infrastructure::SfxType::TaskSlotComplete, false);
    Vec2 size = GetRectTransform().Size();
    shrinkSequence_.Kill();
    shrinkSequence_ =
        BroTween::Sequence()
            .SetUpdate(true)
            .AppendInterval(TickTime)
            .Append(BroTween::Scale(root_.GetTransform(), Vec3(0), ScaleDuration).SetEase(scaleCurve_))
            .Insert(TickTime, BroTween::RectSizeDelta(GetRectTransform(), {0, size.y}, ShrinkDuration))
            .AppendCallback(*this, [this] { Object().SetActive(false); })
            .Play();
}

RectTransform& TasksSlotUI::IconRect() const {
    return root_.Picture().GetRectTransform();
}

void TasksSlotUI::OnDisabled() {
    bounceTween_.Kill();
    shrinkSequence_.Kill();
}

}  // namespace Features::Level
