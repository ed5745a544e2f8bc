// The base of every popup and full-screen screen. The PopupService makes them, opens them and keeps them; a
// popup's class overrides the hooks that it needs:
//
//     class GiftPopup final : public PopupBase {
//         void OnInitialize() override { claim_->OnClick... }     // once, before the first opening
//         void OnBeginOpen() override { ... }                     // each time, already switched on
//     };
//
// Its layout function puts an OpenCloseAnimator on the popup's object (see PopupFrame.h); without one the
// popup comes and goes at once. Every Button with a PopupCloseButton beside it closes the popup.
//
// What has just come into view takes no taps until the player can have seen it: they were meant for something
// else. That holds for a popup that opens and for the one beneath when another has closed; a popup that turns
// a page calls HoldTaps itself.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/ui/TapLock.h"
#include "quarrow/toolkit/ui/PopupCloseButton.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace Infrastructure {

class OpenCloseAnimator;

// The steps of opening and closing. A cancelled opening goes straight to Closed.
ENGINE_ENUM(PopupState, uint8_t, None = 0, BeginOpen = 1, Opened = 2, BeginClose = 3, Closed = 4);

class PopupBase : public Engine::Component {
public:
    Engine::Event<PopupBase&, PopupState> OnChangeState;

    void Initialize();
    void Deinitialize();
    // Destroys the popup's object.
    void Dispose();
    bool IsInit() const { return isInit_; }

    // From the start of opening until it is closed.
    bool IsOpened() const { return isOpened_ && Object().ActiveSelf(); }
    // Whether the service throws the popup away once it is closed.
    virtual bool IsDisposeOnClosed() const { return false; }

    virtual void Open();
    // Ends with the animation, also when the popup is closed meanwhile. A cancellation closes it at once.
    virtual Engine::Task<> OpenAsync(Engine::CancellationToken token);
    void Close();
    Engine::Task<> CloseAsync(Engine::CancellationToken token);
    virtual void InstantClose();
    // It has just come into view. A CostlyButton is held longer than the rest.
    void HoldTaps();
    // Whether all that came into view takes taps by now.
    bool TakesTaps() const;
    // On, but not to be seen: for a layout that needs sizes before the popup opens.
    void ActivateAsInvisible();
    // False, with a line in the log, when the popup has been destroyed.
    bool SetObjectActive(bool value);

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnDispose() {}
    virtual void OnBeginOpen() {}
    virtual void OnFinishOpen() {}
    virtual void OnBeginClose() {}
    virtual void OnFinishClose() {}
    // Around each animation, of opening and of closing.
    virtual void AnimationStartHandler() {}
    virtual void AnimationStopHandler() {}
    virtual void SubscribeButtons();
    virtual void UnsubscribeButtons() { closeClicks_.Clear(); }

    // For a popup that comes and goes in a way of its own.
    void SetOpened(bool value) { isOpened_ = value; }
    // As they were found when the popup was initialised.
    const std::vector<Engine::Ref<Engine::Button>>& CloseButtons() const { return closeButton_; }

private:
    void Call(void (PopupBase::*hook)());
    bool BeginOpen();
    void FinishOpen();
    void BeginClose();
    void FinishClose();
    void CancelOpen();

    Engine::Ref<OpenCloseAnimator> openCloseAnimator_;
    std::vector<Engine::Ref<Engine::Button>> closeButton_;
    Engine::Subscriptions closeClicks_;
    Engine::Subscriptions animatorEvents_;
    bool isInit_ = false;
    bool isOpened_ = false;
    std::optional<Engine::TapLock> closing_;  // nothing in it takes a tap any more
};

// A popup with a countdown. Its class calls SetTimeRest when the data comes, and UpdateTimer in every frame.
class TimerPopup : public PopupBase {
public:
    explicit TimerPopup(Engine::Text& timerTxt);

    void SetTimeRest(float timeLeft);
    void UpdateTimer();

private:
    void SetTimeText();

    Engine::Ref<Engine::Text> timerTxt_;
    float timeRest_ = 0;
    float refreshTimeCurrent_ = 0;
};

}  // namespace Infrastructure
