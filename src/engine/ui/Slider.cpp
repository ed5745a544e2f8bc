#include "engine/ui/Slider.h"

namespace Engine {

void Slider::SetValueWithoutNotify(float value) {
    value_ = std::clamp(value, min_, std::max(min_, max_));
    ShowValue();
}

void Slider::SetValue(float value) {
    float before = value_;
    SetValueWithoutNotify(value);
    if (value_ != before) OnValueChanged.Raise(value_);
}

void Slider::SetRange(float min, float max) {
    min_ = min;
    max_ = max;
    SetValue(value_);
}

void Slider::SetFill(RectTransform* fill) {
    fill_ = fill ? &fill->Object() : nullptr;
    ShowValue();
}

void Slider::SetHandle(RectTransform* handle) {
    handle_ = handle ? &handle->Object() : nullptr;
    ShowValue();
}

void Slider::ShowValue() const {
    if (fill_) {
        RectTransform& fill = fill_->Rectangle();
        fill.SetAnchors({0, fill.AnchorMin().y}, {Share(), fill.AnchorMax().y});
    }
    if (handle_) {
        RectTransform& handle = handle_->Rectangle();
        handle.SetAnchors({Share(), handle.AnchorMin().y}, {Share(), handle.AnchorMax().y});
    }
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(PointerEvent& event) {
    Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable()) return;
    // Along the area in which the handle moves, or else the fill.
    const SceneObject* part = handle_ ? handle_.Get() : fill_.Get();
    const RectTransform& track = part ? part->Parent()->Rectangle() : GetRectTransform();
    Rect rect = track.GetRect();
    float x = track.PointToLocal(Vec3(event.position, 0)).x;
    if (rect.size.x > 0)
        SetValue(min_ + (max_ - min_) * std::clamp((x - rect.min.x) / rect.size.x, 0.0f, 1.0f));
}

}  // namespace Engine
