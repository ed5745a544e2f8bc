// Things to press. Two switches: a Selectable that is not interactable looks locked and still catches the
// tap; one that is not enabled is no button at all, and taps go to the next listener above.
//
//     Button& play = object.Add<Button>();
//     subscriptions += play.OnClick.Subscribe([&] { Start(); });
//
// How a press looks is the style's matter: the target graphic is painted anew with each state, and
// OnStateChanged moves or scales what the paint function does not reach.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

enum class SelectableState : uint8_t { Normal, Pressed, Locked };

class Selectable : public Component,
                   public IPointerDownListener,
                   public IPointerUpListener,
                   public IPointerEnterListener,
                   public IPointerExitListener {
public:
    Event<SelectableState> OnStateChanged;

    bool Interactable() const { return interactable_; }
    void SetInteractable(bool interactable);
    // Its own switch and that of every group above.
    bool IsInteractable() const;

    SelectableState State() const { return state_; }
    bool IsPressed() const { return state_ == SelectableState::Pressed; }

    // The graphic beside it, which shows the state.
    Graphic* TargetGraphic() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnEnabled() override { RefreshState(); }
    void OnDisabled() override;

    // Shows the state that follows from the switches and the finger. CanvasGroup calls it too.
    void RefreshState();

private:
    SelectableState state_ = SelectableState::Normal;
    bool interactable_ = true;
    bool isDown_ = false;
    bool isInside_ = false;
};

class Button : public Selectable, public IPointerClickListener {
public:
    Event<> OnClick;

    void OnPointerClick(PointerEvent& event) override;
    // As a tap would, also from code.
    void Click();
};

class Toggle final : public Selectable, public IPointerClickListener {
public:
    explicit Toggle(bool isOn = false) : isOn_(isOn) {}

    Event<bool> OnValueChanged;

    bool IsOn() const { return isOn_; }
    void SetIsOn(bool isOn);
    // Without raising OnValueChanged.
    void SetIsOnWithoutNotify(bool isOn);

    void OnPointerClick(PointerEvent& event) override;

private:
    bool isOn_;
};

}  // namespace Engine
