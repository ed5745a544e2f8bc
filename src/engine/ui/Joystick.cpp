/*
 * Turns the drag of a single finger into an axis. A press claims the finger and sets the middle,
 * drags by that finger move the axis, and its release centres the stick. Each change of state ends
 * in Show, which places the parts.
 */
#include "engine/ui/Joystick.h"

namespace Engine {

void Joystick::SetParts(SceneObject& base, SceneObject& knob) {
    base_ = base;
    knob_ = knob;
    Show();
}

void Joystick::Center() {
    isHeld_ = false;
    finger_ = NoFinger;
    axis_ = {0, 0};
    distance_ = 0;
    Show();
}

void Joystick::Tilt(Vec2 axis) {
    isHeld_ = true;
    // With no finger claimed, a real press can still take over from the tilt.
    finger_ = NoFinger;
    float length = glm::length(axis);
    axis_ = length > 1 ? axis / length : axis;
    distance_ = length * radius_;
    Rect area = GetRectTransform().GetRect();
    middle_ = area.min + area.size * Vec2(0.5f, 0.2f);
    Show();
}

void Joystick::OnPointerDown(PointerEvent& event) {
    if (finger_ != NoFinger) return;
    isHeld_ = true;
    finger_ = event.pointer;
    middle_ = Vec2(GetTransform().PointToLocal(Vec3(event.position, 0)));
    axis_ = {0, 0};
    distance_ = 0;
    Show();
}

void Joystick::OnDrag(PointerEvent& event) {
    if (event.pointer != finger_) return;
    Vec2 offset = Vec2(GetTransform().PointToLocal(Vec3(event.position, 0))) - middle_;
    distance_ = glm::length(offset);
    if (distance_ > radius_) {
        Vec2 direction = offset / distance_;
        // Leaves the middle exactly one radius behind the finger: at radius 120 and distance 150
        // it moves by 30. The stored distance stays 150.
        if (follows_) middle_ += direction * (distance_ - radius_);
        axis_ = direction;
    } else {
        axis_ = offset / radius_;
    }
    Show();
}

void Joystick::OnPointerUp(PointerEvent& event) {
    if (event.pointer == finger_) Center();
}

void Joystick::Show() {
    if (!base_ || !knob_) return;
    base_->SetActive(isHeld_);
    knob_->SetActive(isHeld_);
    // Hidden parts keep their last place, as they are placed anew on the next hold.
    if (!isHeld_) return;
    base_->GetTransform().SetLocalPosition(Vec3(middle_, 0));
    knob_->GetTransform().SetLocalPosition(Vec3(middle_ + axis_ * radius_, 0));
}

}  // namespace Engine
