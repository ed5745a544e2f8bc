#include "quarrow/gameplay/tasks/TasksSlotUI.h"

#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/hud/CountFx.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Level {

using namespace Engine;
namespace BroTween = Infrastructure::BroTween;

namespace {

// An empty slot stands with its tick for a moment, then shrinks and closes the gap.
constexpr float TickTime = 0.5f, ScaleDuration = 0.35f, ShrinkDuration = 0.3f;

// Swells a little before it goes.
const Curve& ShrinkCurve() {
    static const Curve curve = Curve::Through({{0, 0}, {0.2f, -0.06f}, {1, 1}});
    return curve;
}

}  // namespace

void TasksSlotUI::SetUp(std::string iconValue, int countValue) {
    root_.SetPicture(std::move(iconValue));
    root_.SetAmount(std::to_string(countValue));
}

void TasksSlotUI::Refresh(int value) {
    root_.SetAmount(std::to_string(value));
    if (value == 0) PlayDissapear();
}

void TasksSlotUI::PlayCountFx() {
    countFx_.Play();
}

void TasksSlotUI::PlayDissapear() {
    root_.SetDone(true);
    Infrastructure::PlaySound(Infrastructure::SfxType::TaskSlotComplete);
    Vec2 size = GetRectTransform().Size();
    shrinkSequence_.Kill();
    shrinkSequence_ =
        BroTween::Sequence()
            .SetUpdate(true)
            .AppendInterval(TickTime)
            .AppendCallback(*this, [this] { OnClosing.Raise(); })
            .Append(BroTween::Scale(root_.GetTransform(), Vec3(0), ScaleDuration).SetEase(ShrinkCurve()))
            .Insert(TickTime, BroTween::RectSizeDelta(GetRectTransform(), {0, size.y}, ShrinkDuration))
            .AppendCallback(*this,
                            [this] {
                                Object().SetActive(false);
                                OnClosed.Raise();
                            })
            .Play();
}

RectTransform& TasksSlotUI::IconRect() const {
    return root_.Picture().GetRectTransform();
}

void TasksSlotUI::OnDisabled() {
    shrinkSequence_.Kill();
}

}  // namespace Features::Level
