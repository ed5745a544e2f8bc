#include "quarrow/gameplay/boosters/BoostersPanelHud.h"

#include "engine/ui/TapLock.h"
#include "quarrow/core/input/HoldToSteer.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/boosters/BoosterCounter.h"
#include "quarrow/economy/boosters/BoosterModel.h"
#include "quarrow/economy/boosters/TextKeys.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Boosters {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float Diameter = 168, Distance = 252, AboveTheFoot = 158;

// Around the hole's white rim.
void AddFrame(SceneObject& hole, Style::Tone tone) {
    constexpr float Width = 10;
    Place(hole.AddChild("Frame"))
        .Fill(-Width)
        .Add<Shape>([tone](Painter& paint, const Rect& rect) {
            paint.Circle(rect.Center(), rect.size.x / 2,
                         {.line = Width, .lineColor = Style::ColorsOf(tone).face.bottom});
        })
        .SetRaycastTarget(false);
}

InGameBoosterSlotView& AddSlot(SceneObject& panel, const BoosterData& row, std::optional<Style::Tone> frame) {
    Hole& hole = AddHole(panel, Diameter, row.iconName);
    SceneObject& object = hole.Object();
    object.SetName(EnumName(row.type));
    object.Add<CostlyButton>();
    if (frame) AddFrame(object, *frame);
    Sign& counter = AddBadge(object, BadgeKind::Count);
    Place(counter).On(Spot::BottomRight, {-24, 24});
    Sign& freeFlag = AddFlag(object, TextOf(LocKeys::Boosters::Free), Tone::Yellow);
    Place(freeFlag).On(Spot::Bottom, {0, 4});
    return object.Add<InGameBoosterSlotView>(
        InGameBoosterSlotView::Pieces{hole, object.Add<Button>(), counter, freeFlag});
}

}  // namespace

void InGameBoosterSlotView::OnCreated() {
    taps_ = pieces_.button.OnClick.Subscribe([this] { ButtonClick(); });
}

void InGameBoosterSlotView::RefreshState(const BoosterModel& model) {
    BoosterStateType state = model.CurrentState();
    isLocked_ = state == BoosterStateType::Locked;
    pieces_.booster.SetLocked(isLocked_);
    // What can't be used yet doesn't draw the eyes off the first tables.
    constexpr float LockedSize = 0.78f;
    GetTransform().SetLocalScale(isLocked_ ? LockedSize : 1);
    pieces_.booster.SetNote(isLocked_ ? model.LockLevelText() : "");
    pieces_.freeFlag.Object().SetActive(state == BoosterStateType::Free);
    ShowCounter(pieces_.counter, state, model.CurrentCount());
}

void InGameBoosterSlotView::ButtonClick() {
    tapTween_.Kill();
    if (isLocked_) {
        tapTween_ = BroTween::PunchRotation(GetTransform(), {.direction = {0, 0, Style::Motion::LockTurn},
                                                             .duration = Style::Motion::LockTime,
                                                             .around = Vec3(0)})
                        .SetUpdate(true)
                        .Play();
        return;
    }
    constexpr float Sunk = 0.8f, Down = Style::Motion::ActAfter, Up = 0.1f;
    Transform& picture = pieces_.booster.Picture().GetTransform();
    BroSequence& bounce = BroTween::Sequence().SetUpdate(true);
    bounce.Append(BroTween::Scale(picture, Vec3(1), Vec3(Sunk), Down).OnComplete(*this, [this] {
        // The level may have ended since the tap.
        if (!TapLock::Covers(Object())) OnClick.Raise();
    }));
    bounce.Append(BroTween::Scale(picture, Vec3(Sunk), Vec3(1), Up));
    tapTween_ = bounce.Play();
}

void InGameBoosterSlotView::SetRunning(bool isRunning) {
    pieces_.button.SetEnabled(!isRunning);
    shakeLoop_.Kill();
    RectTransform& picture = pieces_.booster.Picture().GetRectTransform();
    picture.SetAnchoredPosition({0, 0});
    if (!isRunning) return SetProgress(0);
    constexpr float Strength = 5;
    BroSequence& shake = BroTween::SequenceLoop(-1, LoopType::Restart);
    shake.Append(BroTween::ShakePosition(picture, {.strength = {Strength, Strength, 0}, .fadeOut = false}));
    shakeLoop_ = shake.Play();
}

bool InGameBoosterSlotView::IsRunning() const {
    return !pieces_.button.Enabled();
}

void InGameBoosterSlotView::SetProgress(float share) {
    // Painted anew when it has sunk by a pixel, not every frame.
    pieces_.booster.SetFill(std::ceil(std::max(share, 0.0f) * Diameter) / Diameter);
}

void InGameBoosterSlotView::StopAnimations() {
    tapTween_.Kill();
    shakeLoop_.Kill();
}

void BoostersPanelHud::Initialize(const std::vector<BoosterData>& boosters, std::optional<Style::Tone> frame,
                                  InputService& input) {
    if (!boosterViews_.empty()) return;
    float x = -Distance * static_cast<float>(boosters.size() - 1) / 2;
    for (const BoosterData& row : boosters) {
        InGameBoosterSlotView& slot = AddSlot(Object(), row, frame);
        Place(slot).On(Spot::Bottom, {x, AboveTheFoot});
        slot.Object().Add<HoldToSteer>().Construct(input);
        boosterViews_[row.type] = &slot;
        x += Distance;
    }
    Object().SetActive(true);
}

void BoostersPanelHud::Deinitialize() {
    Object().SetActive(false);
    for (auto& [type, slot] : boosterViews_) slot->Object().Destroy();
    boosterViews_.clear();
}

BoostersPanelHud& BuildBoostersPanelHud(SceneObject& hud) {
    return Place(hud.AddInactiveChild("BoostersPanel")).Fill().Add<BoostersPanelHud>();
}

}  // namespace Features::Boosters
