#include "engine/ui/Selectable.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TapLock.h"

namespace Engine {

void Selectable::SetInteractable(bool interactable) {
    if (interactable_ == interactable) return;
    interactable_ = interactable;
    RefreshState();
}

bool Selectable::IsInteractable() const {
    return interactable_ && CanvasGroup::AllowInteraction(Object());
}

Graphic* Selectable::TargetGraphic() const {
    return Find<Graphic>();
}

void Selectable::RefreshState() {
    SelectableState state = !IsInteractable()      ? SelectableState::Locked
                            : isDown_ && isInside_ ? SelectableState::Pressed
                                                   : SelectableState::Normal;
    if (state_ == state) return;
    state_ = state;
    if (Graphic* graphic = TargetGraphic()) graphic->Repaint();
    OnStateChanged.Raise(state);
}

void Selectable::OnPointerDown(PointerEvent&) {
    isDown_ = IsInteractable();
    RefreshState();
}
void Selectable::OnPointerUp(PointerEvent&) {
    isDown_ = false;
    RefreshState();
}
void Selectable::OnPointerEnter(PointerEvent&) {
    isInside_ = true;
    RefreshState();
}
void Selectable::OnPointerExit(PointerEvent&) {
    isInside_ = false;
    RefreshState();
}

void Selectable::OnDisabled() {
    isDown_ = isInside_ = false;
    RefreshState();
}

void Button::OnPointerClick(PointerEvent&) {
    Click();
}

void Button::Click() {
    if (IsActiveAndEnabled() && IsInteractable() && !TapLock::Covers(Object())) OnClick.Raise();
}

void Toggle::SetIsOnWithoutNotify(bool isOn) {
    if (isOn_ == isOn) return;
    isOn_ = isOn;
    if (Graphic* graphic = TargetGraphic()) graphic->Repaint();
}

void Toggle::SetIsOn(bool isOn) {
    if (isOn_ == isOn) return;
    SetIsOnWithoutNotify(isOn);
    OnValueChanged.Raise(isOn);
}

void Toggle::OnPointerClick(PointerEvent&) {
    if (IsInteractable()) SetIsOn(!isOn_);
}

}  // namespace Engine
