#include "quarrow/journey/before_level/PreBoosterSlotView.h"

#include "engine/base/FrameClock.h"
#include "engine/scene/World.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/boosters/BoosterCounter.h"
#include "quarrow/economy/boosters/BoosterModel.h"
#include "quarrow/economy/boosters/TextKeys.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Features::Boosters {

using namespace Engine;
using namespace Infrastructure;

void PreBoosterSlotView::RefreshState(const BoosterModel& model, bool isSelected, float infiniteSecondsLeft) {
    BoosterStateType state = isSelected ? BoosterStateType::Selected : model.CurrentState();
    bool isLocked = state == BoosterStateType::Locked, isInfinite = state == BoosterStateType::Infinite;
    pieces_.slot.SetKind(isSelected   ? Style::SlotKind::Chosen
                         : isInfinite ? Style::SlotKind::Premium
                                      : Style::SlotKind::Table);
    pieces_.slot.Picture().SetAlpha(isLocked ? 0.35f : 1);
    pieces_.lock.Object().SetActive(isLocked);
    pieces_.freeFlag.Object().SetActive(state == BoosterStateType::Free);
    ShowCounter(pieces_.counter, state, model.CurrentCount());

    timer_ = Timer(isInfinite ? infiniteSecondsLeft : 0);
    shownSeconds_ = -1;
    pieces_.note.Object().SetActive(isLocked || isInfinite);
    isLocked ? pieces_.note.SetText(model.LockLevelText()) : ShowTime();
}

void PreBoosterSlotView::Update() {
    if (timer_.IsOff()) return;
    timer_.Update(GetWorld().Clock().UnscaledDelta());
    ShowTime();
}

void PreBoosterSlotView::ShowTime() {
    int seconds = static_cast<int>(timer_.TimeRest());
    if (std::exchange(shownSeconds_, seconds) != seconds)
        pieces_.note.SetText(seconds < 3600 ? TimeUtils::GetTimeString(seconds, ":", false)
                                            : TimeUtils::GetTimeString(seconds, 100, false, true));
}

PreBoosterSlotView& AddPreBoosterSlot(SceneObject& parent, const BoosterData& row) {
    constexpr float Side = 350;
    Slot& slot = AddSlot(parent, {.size = Side, .picture = row.iconName});
    SceneObject& object = slot.Object();
    object.SetName(EnumName(row.type));
    Place(slot.Picture()).Size(210).On(Spot::Middle, {0, 26});
    Icon& lock = AddIcon(object, "lock", 130);
    Place(lock).On(Spot::Middle, {0, 26});
    Text& name = AddText(object, TextOf(row.nameKey), {.size = 38});
    Place(name).FillBottom(60, {16, 16, 0, 28});
    Sign& counter = AddBadge(object, BadgeKind::Count);
    Place(counter).On(Spot::TopRight, {-26, -26});
    Sign& freeFlag = AddFlag(object, TextOf(LocKeys::Boosters::Free), Tone::Yellow);
    Place(freeFlag).On(Spot::Top, {0, -16});
    Sign& note = AddTag(object, {});
    Place(note).On(Spot::Top, {0, -16});
    return object.Add<PreBoosterSlotView>(
        PreBoosterSlotView::Pieces{slot, object.Add<CustomButton>(), lock, counter, freeFlag, note});
}

}  // namespace Features::Boosters
