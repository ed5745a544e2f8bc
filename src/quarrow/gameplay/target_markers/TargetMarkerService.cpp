/*
 * Keeps a list of marked items, each with a marker and a pointer borrowed from pools, and moves
 * them every Tick. An item inside the camera's view gets its marker at the projected point;
 * otherwise its pointer is held within a screen rectangle and turned towards it. Initialize must
 * run before AddTarget, which uses the pools it fetches. Views go back to the pools in Tick or
 * ClearTargets.
 */
#include "quarrow/gameplay/target_markers/TargetMarkerService.h"

#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/target_markers/TargetMarkers.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/PoolService.h"

namespace Features::Level {

using namespace Engine;

TargetMarkerService::TargetMarkerService(const Infrastructure::MainUIProvider& mainUIProvider,
                                         const Infrastructure::CameraService& cameraService,
                                         const CharacterManager& characterManager,
                                         const Infrastructure::Pool::PoolService& poolService)
    : targetMarkersRoot_(mainUIProvider.Part<TargetMarkersRoot>()),
      cameraService_(cameraService),
      characterManager_(characterManager),
      poolService_(poolService) {}

void TargetMarkerService::Initialize() {
    markerPool_ = &poolService_.Get<TargetMarkerPool>();
    pointerPool_ = &poolService_.Get<TargetIconPointerPool>();
}

void TargetMarkerService::AddTarget(CollectableItem& target, std::string icon) {
    PoolableTargetMarker* marker = markerPool_->TryGetItem();
    PoolableTargetIconPointer* pointer = marker ? pointerPool_->TryGetItem() : nullptr;
    // An entry needs both views, so a marker without a pointer goes straight back. Holding both
    // from the start means a later switch cannot fail for want of a free view.
    if (!pointer) {
        if (marker) marker->ReleaseToPool();
        return;
    }
    pointer->SetPicture(std::move(icon));
    targets_.push_back({marker, pointer, target});
}

void TargetMarkerService::MarkForRemove(const CollectableItem& target) {
    auto entry = std::ranges::find_if(targets_, [&](const auto& marked) { return marked.target == &target; });
    // Only sets a flag, which leaves `targets_` unchanged until Tick; an unknown target is
    // ignored.
    if (entry != targets_.end()) entry->needRemove = true;
}

void TargetMarkerService::ClearTargets() {
    for (TargetMarkerEntry& entry : targets_) entry.ReleaseViews();
    targets_.clear();
}

void TargetMarkerService::Tick() {
    // Runs backwards so that erasing shifts only entries already handled. The views must be
    // released before the erase, which invalidates `entry`.
    for (size_t i = targets_.size(); i-- > 0;) {
        TargetMarkerEntry& entry = targets_[i];
        if (entry.needRemove || !entry.target) {
            entry.ReleaseViews();
            targets_.erase(targets_.begin() + static_cast<ptrdiff_t>(i));
        } else {
            UpdatePosition(entry);
        }
    }
}

void TargetMarkerService::UpdatePosition(TargetMarkerEntry& entry) const {
    Vec3 position = entry.target->Center();
    if (IsTargetVisible(position)) {
        // The place is set before the switch, so a view that appears is already where it belongs.
        entry.markerView->SetPosition(Vec2(cameraService_.WorldToScreenPoint(position)));
        entry.SwitchTo(State::Marker);
    } else {
        UpdatePointer(*entry.pointerView, position);
        entry.SwitchTo(State::Pointer);
    }
}

bool TargetMarkerService::IsTargetVisible(Vec3 position) const {
    Vec3 view = cameraService_.WorldToViewportPoint(position);
    // The depth test is needed because a point behind the camera can also project into the 0 to 1
    // range.
    return view.x > 0 && view.x < 1 && view.y > 0 && view.y < 1 && view.z > 0;
}

void TargetMarkerService::UpdatePointer(PoolableTargetIconPointer& pointer, Vec3 position) const {
    pointer.SetLocalPosition(GetClampedScreenPosition(position));
    Vec3 way = position - characterManager_.GetPosition();
    // The angle is taken on the ground from the character, not from the pointer's place on screen:
    // 0 degrees towards +z, 90 towards +x. Height plays no part.
    pointer.PointTowards(std::atan2(way.x, way.z) * 180 / Pi);
}

Vec2 TargetMarkerService::GetClampedScreenPosition(Vec3 position) const {
    Vec3 screen = cameraService_.WorldToScreenPoint(position);
    // What lies behind the camera is projected upside down.
    Vec2 point = screen.z < 0 ? -Vec2(screen) : Vec2(screen);
    const RectTransform& clamped = targetMarkersRoot_.Clamped();
    Rect rect = clamped.GetRect();
    // The result is in the local space of the clamping rectangle, hence SetLocalPosition for the
    // pointer, while the marker takes screen coordinates.
    return glm::clamp(Vec2(clamped.PointToLocal(Vec3(point, 0))), rect.min, rect.Max());
}

// The entry keeps its pointers to the returned views, so it must be dropped right afterwards, as
// both callers do.
void TargetMarkerService::TargetMarkerEntry::ReleaseViews() {
    pointerView->ReleaseToPool();
    markerView->ReleaseToPool();
}

void TargetMarkerService::TargetMarkerEntry::SwitchTo(State next) {
    // Spares the views a Show and Hide on each frame. A new entry starts as None, so its first
    // update always passes and sets both views.
    if (state == next) return;
    state = next;
    if (next == State::Marker) {
        pointerView->Hide();
        markerView->Show();
    } else {
        markerView->Hide();
        pointerView->Show();
    }
}

}  // namespace Features::Level
