// A value between two ends, to drag or just to show: a progress bar is a slider that is not interactable. The
// fill reaches from the left edge of its parent to the value, the handle stands at it.
#pragma once

#include "engine/ui/Selectable.h"

namespace Engine {

class Slider final : public Selectable, public IDragListener {
public:
    Event<float> OnValueChanged;

    float Value() const { return value_; }
    void SetValue(float value);
    void SetValueWithoutNotify(float value);
    float MinValue() const { return min_; }
    float MaxValue() const { return max_; }
    void SetRange(float min, float max);
    // The value's place between the ends, 0 to 1.
    float Share() const { return max_ > min_ ? (value_ - min_) / (max_ - min_) : 0; }

    void SetFill(RectTransform* fill);
    void SetHandle(RectTransform* handle);

    void OnPointerDown(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override { event.usesDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

private:
    void Follow(const PointerEvent& event);
    void ShowValue() const;

    float value_ = 0, min_ = 0, max_ = 1;
    Ref<SceneObject> fill_;
    Ref<SceneObject> handle_;
};

}  // namespace Engine
