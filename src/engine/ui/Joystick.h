// A stick under the thumb: it appears where a finger comes down on its object, and points where the finger is
// dragged. It belongs on an object that covers the area and catches taps, such as one with a TapArea.
#pragma once

#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiPart.h"

namespace Engine {

class Joystick final : public Component,
                       public IPointerDownListener,
                       public IPointerUpListener,
                       public IDragListener {
public:
    // What shows it; both are children, and hidden while the stick isn't held.
    void SetParts(SceneObject& base, SceneObject& knob);
    // How far the knob goes, in the canvas's units.
    void SetRadius(float units) { radius_ = units; }
    // Whether the base follows a finger that goes farther than the knob.
    void SetFollow(bool follows) { follows_ = follows; }

    bool IsHeld() const { return isHeld_; }
    // At most 1 long; y points up.
    Vec2 Axis() const { return axis_; }
    // The finger's distance from the middle, in the canvas's units.
    float Distance() const { return distance_; }

    // Lets go, even while a finger is down.
    void Center();
    // Holds the stick in that direction without a finger, until it is centred.
    void Tilt(Vec2 axis);

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override { event.usesDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;
    void OnDisabled() override { Center(); }

private:
    void Show();

    static constexpr int NoFinger = -1;
    Ref<SceneObject> base_, knob_;
    float radius_ = 120;
    bool follows_ = false;
    bool isHeld_ = false;
    int finger_ = NoFinger;
    Vec2 middle_{0, 0};  // in the object's own space
    Vec2 axis_{0, 0};
    float distance_ = 0;
};

}  // namespace Engine
