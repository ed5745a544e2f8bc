// How a popup or a tooltip shows and hides: a component on its own object, which it switches on and off. One
// kind does so at once; the other fades a background in and lets the content grow from its centre, on
// unscaled time.
#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class CanvasGroup;
}

namespace Infrastructure {

class OpenCloseAnimator : public Engine::Component {
public:
    Engine::Event<> OnOpenComplete;
    Engine::Event<> OnCloseComplete;

    virtual void Initialize() {}
    // Stops without an event and forgets all subscribers.
    virtual void Deinitialize();

    virtual void Open() = 0;
    virtual void Close() = 0;
    // Off at once, without an event.
    virtual void InstantClose() = 0;
    virtual void ForceStop() {}
    // On, but not to be seen: for a layout that needs sizes before it opens.
    virtual void ActivateAsInvisible() {}

    // These end when the animation does, or when another one takes its place.
    virtual Engine::Task<> OpenAsync(Engine::CancellationToken token) = 0;
    virtual Engine::Task<> CloseAsync(Engine::CancellationToken token) = 0;
};

class OpenCloseAnimatorSimple final : public OpenCloseAnimator {
public:
    void Open() override;
    void Close() override;
    void InstantClose() override { Object().SetActive(false); }
    Engine::Task<> OpenAsync(Engine::CancellationToken token) override;
    Engine::Task<> CloseAsync(Engine::CancellationToken token) override;
};

struct OpenCloseAnimatorCenterScaleSettings {
    float openDuration = 0.2f;
    Engine::Curve openScaleCurve;  // the content's scale from 0 to 1; without a curve it grows evenly
    float bgFadeDuration = 0.5f;
    Engine::Curve closeScaleCurve;  // how much of the scale has gone
    float closeDuration = 0.13f;
    float bgFadeOutDuration = 0;
    float alphaMin = 0;  // of the background, when closed

    // How the game's popups move.
    static OpenCloseAnimatorCenterScaleSettings ForPopups();
};

class OpenCloseAnimatorCenterScale final : public OpenCloseAnimator {
public:
    using Settings = OpenCloseAnimatorCenterScaleSettings;

    OpenCloseAnimatorCenterScale(Engine::CanvasGroup& background, Engine::CanvasGroup& content,
                                 Settings settings);

    void Deinitialize() override;
    void Open() override;
    void Close() override;
    void InstantClose() override;
    void ForceStop() override;
    void ActivateAsInvisible() override;
    Engine::Task<> OpenAsync(Engine::CancellationToken token) override;
    Engine::Task<> CloseAsync(Engine::CancellationToken token) override;

private:
    BroTweenSafe BuildOpening();
    BroTweenSafe BuildClosing();
    // Replays a sequence that is still there, else builds and plays a new one.
    void Play(BroTweenSafe& sequence, BroTweenSafe (OpenCloseAnimatorCenterScale::*build)());
    void Show(float backgroundAlpha, float contentScale);
    void SwitchOff();

    Engine::Ref<Engine::CanvasGroup> background_;
    Engine::Ref<Engine::CanvasGroup> content_;
    Settings settings_;
    BroTweenSafe openSeq_;
    BroTweenSafe closeSeq_;
};

}  // namespace Infrastructure
