#include "quarrow/toolkit/ui/StickySlotController.h"

namespace Infrastructure {

using namespace Engine;

void StickySlotController::Initialize() {
    scrolls_ = scrollRect_->OnValueChanged.Subscribe([this](Vec2) { CheckState(); });
}

void StickySlotController::Deinitialize() {
    scrolls_.Dispose();
    target_ = nullptr;
}

void StickySlotController::SetTarget(SceneObject& slot) {
    RectTransform& rect = slot.Rectangle();
    target_ = slot;
    targetAnchoredPos_ = rect.AnchoredPosition();
    targetSiblingIdx_ = slot.SiblingIndex();
    targetHeight_ = rect.Size().y;
    // Measured from the content's upper edge, with any anchors of the slot.
    const RectTransform& content = scrollRect_->Content();
    float slotTop = rect.LocalPosition().y + rect.GetRect().Max().y;
    targetTop_ = slotTop - content.GetRect().Max().y;
    isPinned_ = false;
    CheckState();
}

void StickySlotController::UnpinTarget() {
    if (target_ && isPinned_) Unpin();
}

bool StickySlotController::ShouldPin() const {
    const RectTransform& content = scrollRect_->Content();
    const RectTransform& viewport = scrollRect_->Viewport();
    float contentTop = content.LocalPosition().y + content.GetRect().Max().y - viewport.GetRect().Max().y;
    float slotTop = contentTop + targetTop_;  // above the viewport's upper edge
    return pinPos_ == PinType::Top ? slotTop > 0 : slotTop - targetHeight_ < -viewport.Size().y;
}

void StickySlotController::CheckState() {
    if (!isEnabled_ || !target_ || ShouldPin() == isPinned_) return;
    isPinned_ ? Unpin() : Pin();
}

void StickySlotController::Pin() {
    isPinned_ = true;
    target_->SetParent(*pinnedRoot_);
    Rect slot = target_->Rectangle().WorldRect(), root = pinnedRoot_->Rectangle().WorldRect();
    Vec2 slotMax = slot.Max(), rootMax = root.Max();
    auto intoRoot = [](float low, float high, float from, float to) {
        return high > to ? to - high : low < from ? from - low : 0.0f;
    };
    Vec3 by(intoRoot(slot.min.x, slotMax.x, root.min.x, rootMax.x),
            intoRoot(slot.min.y, slotMax.y, root.min.y, rootMax.y), 0);
    target_->GetTransform().SetPosition(target_->GetTransform().Position() + by);
}

void StickySlotController::Unpin() {
    isPinned_ = false;
    target_->SetParent(scrollRect_->Content().Object(), false);
    target_->SetSiblingIndex(targetSiblingIdx_);
    target_->Rectangle().SetAnchoredPosition(targetAnchoredPos_);
}

}  // namespace Infrastructure
