/*
 * Turns one finger's press into a pressed look, effects and a click. OnPointerDown claims the
 * press, moves update its look, and OnPointerUp ends it; both ends call RunEffectStep, which
 * compares the moment with the settings and clicks directly or leaves the click to the bounce.
 * While press_ is set, another finger can neither start a press nor end this one. The settings are
 * a copy of the preset, so changing them leaves other buttons alone.
 */
#include "quarrow/toolkit/buttons/CustomButton.h"

#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/toolkit/buttons/UiClickGate.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenConfig.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

using Engine::PointerEvent;

void CustomButton::Initialize() {
    if (!runtimeData_) runtimeData_ = ResolvePreset();
}

void CustomButton::Deinitialize() {
    bounceSeq_.Kill();
    runtimeData_.reset();
    OnClick.Clear();
    OnPressed.Clear();
    OnReleased.Clear();
}

// Specific takes the button's own config, the other types ask the provider, and whatever isn't
// found ends at the built-in set. Specific never asks the provider.
const ButtonConfigData& CustomButton::ResolvePreset() const {
    const bool isSpecific = presetType_ == ButtonPreset::Specific;
    if (isSpecific && specificConfig_) return *specificConfig_;
    if (!isSpecific && ButtonPresetsProvider::Exists()) {
        if (const ButtonConfigData* preset = ButtonPresetsProvider::I().TryGet(presetType_)) return *preset;
    }
    if (isDebugLog_) {
        Engine::Log::Warning(
            "[CustomButton] ButtonPreset is {}. Fallback to Default",
            isSpecific ? "Specific, but local preset is null" : "Global, but globalPreset is not found");
    }
    return ButtonConfigData::DefaultShared();
}

void CustomButton::ApplyFromConfigPreset() {
    runtimeData_ = ResolvePreset();
}

void CustomButton::SetPreset(ButtonPreset preset) {
    presetType_ = preset;
    // This also drops what SetSoundType and the other setters changed, so call those after
    // choosing the preset.
    runtimeData_.reset();
}

void CustomButton::SetSpecificConfig(ButtonConfigData config) {
    specificConfig_ = std::move(config);
    SetPreset(ButtonPreset::Specific);
}

ButtonConfigData& CustomButton::Changeable() {
    // Takes the preset first if there is no copy yet, so a setter called before the first touch
    // changes a complete set and isn't overwritten by that touch.
    Initialize();
    return *runtimeData_;
}

const ButtonConfigData& CustomButton::RuntimeData() {
    return Changeable();
}

void CustomButton::SetScales(float unpressed, float pressed) {
    unpressedScale_ = unpressed;
    pressedScale_ = pressed;
    ResetScaleToUnpressedState();
}

void CustomButton::SetScale(float scale) {
    GetTransform().SetLocalScale({scale, scale, 1});
}

void CustomButton::ResetScaleToUnpressedState() {
    SetScale(unpressedScale_);
}

void CustomButton::SetCancelTapOnMove(bool cancels, float distance) {
    cancelTapOnMove_ = cancels;
    cancelTapDistance_ = distance;
}

bool CustomButton::IsAccepted(const PointerEvent& event) const {
    return press_ && press_->pointer == event.pointer;
}

void CustomButton::OnPointerDown(PointerEvent& event) {
    // These checks come before the gate, which is thus asked only for a touch the button itself
    // would take.
    if (!IsInteractable() || !canTap_ || bounceSeq_.IsPlaying() || press_) return;
    if (RuntimeData().useGlobalClickGate && !UiClickGate::TryAccept(*this, GetWorld().Clock().UnscaledTime()))
        return;
    // In a list that scrolls, a drag that begins on a button is the list's.
    const bool isInList = Engine::FindListener<IDragListener>(Object().Parent()) != nullptr;
    // Stored before ShowPressed, because IsPointerOnButton reads press_.
    press_ = Press{event.pointer, event.position, cancelTapOnMove_ || isInList};
    ShowPressed(IsPointerOnButton(event), event);
    if (isDebugLog_) Engine::Log::Info("[CustomButton] PointerDown");
    // A handler may destroy the button.
    Engine::Ref<CustomButton> self = *this;
    OnPressed.Raise();
    if (self) RunEffectStep(InvokeType::OnPointerDown);
}

void CustomButton::OnPotentialDrag(PointerEvent& event) {
    // A list that rolls stands still under the finger.
    Engine::Tell(Engine::FindListener<IDragListener>(Object().Parent()), &IDragListener::OnPotentialDrag,
                 event);
    // OnDrag compares the way moved with the button's own distance instead.
    event.usesDragThreshold = false;
}

void CustomButton::OnDrag(PointerEvent& event) {
    if (!IsAccepted(event)) {
        // Once a press has turned into a drag, press_ is empty, so the finger's further drags come
        // through here too.
        Engine::HandDragOn(event, Object());
        return;
    }
    if (press_->isCancelled) return;
    // The distance is in design units: 20 at a scale factor of 1.5 gives 30, so a finger 30 away
    // still taps and one 31 away starts a drag.
    float reach = cancelTapDistance_ * Object().FindAbove<Engine::Canvas>()->ScaleFactor();
    if (!press_->canBecomeDrag || glm::distance(event.position, press_->start) <= reach) {
        ShowPressed(IsPointerOnButton(event), event);
        return;
    }
    // Set before OnPointerUp, where IsPointerOnButton then answers false: the press ends as one
    // released elsewhere, with OnReleased(false) and no click.
    press_->isCancelled = true;
    OnPointerUp(event);
    Engine::HandDragOn(event, Object());
}

void CustomButton::OnPointerEnter(PointerEvent& event) {
    if (IsAccepted(event)) {
        // The finger that holds the press turns the pressed look on and off as it crosses the
        // edge. Hovering reaches the base class only while there is no press.
        ShowPressed(IsPointerOnButton(event), event);
    } else if (!press_) {
        Button::OnPointerEnter(event);
    }
}

void CustomButton::OnPointerExit(PointerEvent& event) {
    if (IsAccepted(event)) {
        ShowPressed(IsPointerOnButton(event), event);
    } else if (!press_) {
        Button::OnPointerExit(event);
    }
}

void CustomButton::OnPointerUp(PointerEvent& event) {
    if (!IsAccepted(event)) return;
    // Has to be read before the reset, since IsPointerOnButton looks into press_.
    bool isOnButton = IsPointerOnButton(event);
    press_.reset();
    ShowPressed(false, event);
    if (!isOnButton) Button::OnPointerExit(event);
    // A button locked during the press still loses its pressed look, but raises no OnReleased and
    // doesn't click.
    if (!IsInteractable()) return;
    if (isDebugLog_) {
        Engine::Log::Info("[CustomButton] PointerUp. Is pointer on button = {}", isOnButton);
    }
    Engine::Ref<CustomButton> self = *this;
    OnReleased.Raise(isOnButton);
    if (self && isOnButton) RunEffectStep(InvokeType::OnPointerUp);
}

// A press cut off here ends without OnReleased, so a subscriber can't count on one for each
// OnPressed.
void CustomButton::OnDisabled() {
    press_.reset();
    isPressedVisualActive_ = false;
    if (scaleMod_ == ScaleMod::ScaleOnTap) ResetScaleToUnpressedState();
    Button::OnDisabled();
}

void CustomButton::ShowPressed(bool isPressed, PointerEvent& event) {
    // Drags call this again and again; only a change goes on, which keeps the base class's enter
    // and down paired with its up and exit.
    if (isPressed == isPressedVisualActive_) return;
    isPressedVisualActive_ = isPressed;
    if (isPressed) {
        Button::OnPointerEnter(event);
        Button::OnPointerDown(event);
    } else {
        Button::OnPointerUp(event);
        Button::OnPointerExit(event);
    }
    if (scaleMod_ == ScaleMod::ScaleOnTap) SetScale(isPressed ? pressedScale_ : unpressedScale_);
}

// Call it only while press_ is set. A hit counts when the listener found for the hit object is
// this button, so it need not be the button's own object that was hit.
bool CustomButton::IsPointerOnButton(const PointerEvent& event) const {
    return !event.isCancelled && !press_->isCancelled &&
           Engine::FindListener<Engine::IPointerDownListener>(event.hit.Get()) == &Object();
}

// The two moments are compared separately. With effects on OnPointerDown and the action on
// OnPointerUp, the press plays a bounce without a click and the release clicks directly; with both
// on OnPointerUp, the bounce carries the click. None matches neither call, so it turns its part
// off.
void CustomButton::RunEffectStep(InvokeType moment) {
    const ButtonConfigData& data = RuntimeData();
    bool acts = data.mainInvokeType == moment;
    if (data.fxInvokeType == moment) {
        if (scaleMod_ == ScaleMod::BounceAsFx) {
            PlayBounce(acts);
            // The bounce's callback gives the effects and, if due, the click; going on would click
            // twice.
            return;
        }
        ApplyFx();
    }
    if (!acts) return;
    if (isDebugLog_) Engine::Log::Info("[CustomButton] Main callback");
    Click();
}

void CustomButton::ApplyFx() {
    if (isDebugLog_) Engine::Log::Info("[CustomButton] ApplyFx");
    Feel(RuntimeData().soundFx, RuntimeData().hapticFx);
}

void CustomButton::PlayBounce(bool withClick) {
    if (!BroTweenService::Exists()) return;
    const ButtonConfigData& data = RuntimeData();
    const ButtonBounceParams& usual = BroTweenService::I()->Config().ButtonBounce();
    // Keeps IsAnswering true between the finger's release and the delayed click.
    clickComes_ = withClick;
    Engine::Vec3 scale(unpressedScale_, unpressedScale_, 1);
    // The callback's delay counts from the bounce's start: 0.05 in a bounce of 0.1 acts halfway
    // through, while the scale is still moving.
    bounceSeq_ = BroTween::Sequence()
                     .SetUpdate(true)
                     .Append(BroTween::ScaleByCurve(GetTransform(), scale,
                                                    data.bounceDuration.value_or(usual.duration),
                                                    data.bounceCurve.value_or(usual.curve)))
                     .InsertCallback(data.bounceCallbackDelay.value_or(usual.callbackDelay), *this,
                                     [this, withClick] {
                                         ApplyFx();
                                         // Cleared before Click, so that a handler asking
                                         // IsAnswering no longer finds this click pending.
                                         clickComes_ = false;
                                         // It may have been locked, hidden or held since.
                                         if (withClick) Click();
                                     })
                     .OnComplete(*this, [this] { ResetScaleToUnpressedState(); })
                     .Play();
}

}  // namespace Infrastructure
