// The game's button. It knows one finger at a time; a tap that becomes a drag scrolls the list around it
// instead. On a tap it vibrates, sounds, bounces and then acts, each as its preset says: a handler of OnClick
// only does the work and adds no effects.
//
//     clicks_ += play.OnClick.Subscribe([this] { StartLevel(); });
//
// What such a button looks like is up to the class that derives from it: see toolkit/ui/Buttons.h.
#pragma once

#include <optional>

#include "engine/ui/Selectable.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {

enum class ScaleMod : int32_t {
    None = 0,
    ScaleOnTap = 1,  // smaller while the finger is on it
    BounceAsFx = 2,
};

class CustomButton : public Engine::Button, public Engine::IDragListener {
public:
    // Besides OnClick, at the moment itself: a finger was accepted; it let go, on the button or elsewhere.
    Engine::Event<> OnPressed;
    Engine::Event<bool> OnReleased;

    explicit CustomButton(ButtonPreset preset = ButtonPreset::GlobalDefault) : presetType_(preset) {}

    // Takes its preset; done by itself with the first touch.
    void Initialize();
    // Stops a bounce, and forgets the preset and all subscribers.
    void Deinitialize();
    // Takes the preset anew, without what was set since.
    void ApplyFromConfigPreset();
    // The next touch takes it.
    void SetPreset(ButtonPreset preset);
    void SetSpecificConfig(ButtonConfigData config);

    const ButtonConfigData& RuntimeData();
    void SetMainInvoke(InvokeType moment) { Changeable().mainInvokeType = moment; }
    void SetFxInvoke(InvokeType moment) { Changeable().fxInvokeType = moment; }
    void SetSoundType(SfxType sound) { Changeable().soundFx = sound; }
    void SetHapticType(HapticType haptic) { Changeable().hapticFx = haptic; }

    void SetScaleMod(ScaleMod mod) { scaleMod_ = mod; }
    void SetScales(float unpressed, float pressed);
    void ResetScaleToUnpressedState();
    // Off: it looks as ever and takes no press. While it bounces it takes none either way.
    void SetTappable(bool canTap) { canTap_ = canTap; }
    // A finger that moves further than the distance, in units of the design, no longer taps: the drag goes to
    // the list around the button. Inside a list this is on by itself.
    void SetCancelTapOnMove(bool cancels, float distance = 20);
    // From its press until it has acted on it, or the press has ended otherwise.
    bool IsAnswering() const { return press_ || (clickComes_ && bounceSeq_.IsPlaying()); }
    // Writes into the log what the button does, to find out why it doesn't.
    void SetDebugLog(bool isOn) { isDebugLog_ = isOn; }

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerEnter(Engine::PointerEvent& event) override;
    void OnPointerExit(Engine::PointerEvent& event) override;
    // A tap acts with the finger's release and not here.
    void OnPointerClick(Engine::PointerEvent&) override {}
    void OnPotentialDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnDisabled() override;
    void OnDestroyed() override { Deinitialize(); }

private:
    struct Press {
        int pointer;
        Engine::Vec2 start;
        bool canBecomeDrag;
        bool isCancelled = false;  // it became a drag
    };

    const ButtonConfigData& ResolvePreset() const;
    ButtonConfigData& Changeable();
    bool IsAccepted(const Engine::PointerEvent& event) const;
    bool IsPointerOnButton(const Engine::PointerEvent& event) const;
    void ShowPressed(bool isPressed, Engine::PointerEvent& event);
    void RunEffectStep(InvokeType moment);
    void ApplyFx();
    void PlayBounce(bool withClick);
    void SetScale(float scale);

    ButtonPreset presetType_;
    std::optional<ButtonConfigData> specificConfig_;
    std::optional<ButtonConfigData> runtimeData_;
    ScaleMod scaleMod_ = ScaleMod::BounceAsFx;
    float unpressedScale_ = 1, pressedScale_ = 0.97f;
    bool cancelTapOnMove_ = false;
    float cancelTapDistance_ = 20;

    std::optional<Press> press_;
    bool isPressedVisualActive_ = false;
    bool canTap_ = true;
    bool clickComes_ = false;  // with the bounce that plays
    bool isDebugLog_ = false;
    BroTweenSafe bounceSeq_;
};

}  // namespace Infrastructure
