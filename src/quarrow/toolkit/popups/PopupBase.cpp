#include "quarrow/toolkit/popups/PopupBase.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/toolkit/popups/OpenCloseAnimator.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/ui/CostlyButton.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::OperationCancelled;
using Engine::TapLock;
using Engine::Task;

// A fault of its class would leave a popup half open, over everything, for good.
void PopupBase::Call(void (PopupBase::*hook)()) {
    try {
        Engine::FailPoint::Pass(Engine::FailPoint::Place::Starting, typeid(*this));
        (this->*hook)();
    } catch (...) {
        Engine::Log::Exception(
            fmt::format("[PopupBase] {} failed and goes on", Engine::ShortTypeName(typeid(*this))),
            std::current_exception());
    }
}

void PopupBase::Initialize() {
    if (isInit_) return;
    Object().SetActive(false);
    isOpened_ = false;
    closing_.reset();
    SubscribeButtons();
    openCloseAnimator_ = Find<OpenCloseAnimator>();
    if (!openCloseAnimator_) openCloseAnimator_ = Object().Add<OpenCloseAnimatorSimple>();
    openCloseAnimator_->Initialize();
    animatorEvents_ += openCloseAnimator_->OnOpenComplete.Subscribe([this] { FinishOpen(); });
    animatorEvents_ += openCloseAnimator_->OnCloseComplete.Subscribe([this] { FinishClose(); });
    Engine::FailPoint::Pass(Engine::FailPoint::Place::Making, typeid(*this));
    OnInitialize();
    isInit_ = true;
}

void PopupBase::Deinitialize() {
    if (!isInit_) return;
    UnsubscribeButtons();
    animatorEvents_.Clear();
    openCloseAnimator_->Deinitialize();
    Call(&PopupBase::OnDeinitialize);
    isInit_ = false;
}

void PopupBase::Dispose() {
    OnChangeState.Clear();
    Call(&PopupBase::OnDispose);
    Object().Destroy();
}

void PopupBase::SubscribeButtons() {
    closeButton_.clear();
    for (PopupCloseButton* mark : Object().FindAllBelow<PopupCloseButton>(true)) {
        auto& button = mark->Object().Get<Engine::Button>();
        closeButton_.push_back(button);
        closeClicks_ += button.OnClick.Subscribe([this] { Close(); });
    }
}

void PopupBase::Open() {
    if (BeginOpen()) openCloseAnimator_->Open();
}

Task<> PopupBase::OpenAsync(CancellationToken token) {
    token.ThrowIfCancelled();
    if (!BeginOpen()) co_return;
    try {
        co_await openCloseAnimator_->OpenAsync(token);
    } catch (const OperationCancelled&) {
        if (token.IsCancelled()) CancelOpen();
        throw;
    }
}

void PopupBase::Close() {
    if (!isOpened_ || closing_) return;
    BeginClose();
    openCloseAnimator_->Close();
}

Task<> PopupBase::CloseAsync(CancellationToken token) {
    token.ThrowIfCancelled();
    if (!isOpened_ || closing_) co_return;
    BeginClose();
    // A cancellation jumps to the animation's end, which closes the popup as usual.
    co_await openCloseAnimator_->CloseAsync(token);
}

void PopupBase::InstantClose() {
    if (!isOpened_) return;
    openCloseAnimator_->InstantClose();
    BeginClose();
    FinishClose();
}

void PopupBase::ActivateAsInvisible() {
    Initialize();
    openCloseAnimator_->ActivateAsInvisible();
}

void PopupBase::HoldTaps() {
    TapLock::Hold(Object(), Style::Motion::PopupInTime);
    CostlyButton::HoldAll(Object());
}

bool PopupBase::TakesTaps() const {
    return IsOpened() && !TapLock::Covers(Object()) &&
           std::ranges::none_of(Object().FindAllBelow<CostlyButton>(),
                                [](CostlyButton* button) { return TapLock::Covers(button->Object()); });
}

bool PopupBase::SetObjectActive(bool value) {
    if (Object().IsDestroyed()) {
        Engine::Log::Warning("[PopupBase] The root object of {} is destroyed",
                             Engine::ShortTypeName(typeid(*this)));
        return false;
    }
    Object().SetActive(value);
    return true;
}

bool PopupBase::BeginOpen() {
    if (closing_)
        Engine::Log::Error("[PopupBase] {} still closes and doesn't open; get it from the PopupService anew",
                           Engine::ShortTypeName(typeid(*this)));
    if (isOpened_) return false;
    if (!Object().IsDestroyed()) Initialize();
    if (!SetObjectActive(true)) return false;
    isOpened_ = true;
    // Its own class or a handler may close it again before it has begun to show.
    Call(&PopupBase::OnBeginOpen);
    if (!isOpened_ || closing_) return false;
    HoldTaps();
    Call(&PopupBase::AnimationStartHandler);
    OnChangeState.Raise(*this, PopupState::BeginOpen);
    return isOpened_ && !closing_;
}

void PopupBase::FinishOpen() {
    Call(&PopupBase::OnFinishOpen);
    Call(&PopupBase::AnimationStopHandler);
    OnChangeState.Raise(*this, PopupState::Opened);
}

void PopupBase::BeginClose() {
    closing_.emplace(Object());
    Call(&PopupBase::OnBeginClose);
    Call(&PopupBase::AnimationStartHandler);
    OnChangeState.Raise(*this, PopupState::BeginClose);
}

void PopupBase::FinishClose() {
    isOpened_ = false;
    closing_.reset();
    Call(&PopupBase::OnFinishClose);
    Call(&PopupBase::AnimationStopHandler);
    OnChangeState.Raise(*this, PopupState::Closed);
}

void PopupBase::CancelOpen() {
    if (!isOpened_) return;
    openCloseAnimator_->ForceStop();
    isOpened_ = false;
    closing_.reset();
    Object().SetActive(false);
    Call(&PopupBase::AnimationStopHandler);
    OnChangeState.Raise(*this, PopupState::Closed);
}

TimerPopup::TimerPopup(Engine::Text& timerTxt) : timerTxt_(timerTxt) {}

void TimerPopup::SetTimeRest(float timeLeft) {
    timeRest_ = timeLeft;
    refreshTimeCurrent_ = 1;
}

void TimerPopup::UpdateTimer() {
    if (timeRest_ <= 0) return;
    float passed = GetWorld().Clock().UnscaledDelta();
    refreshTimeCurrent_ += passed;
    timeRest_ -= passed;
    if (refreshTimeCurrent_ < 1) return;
    SetTimeText();
    refreshTimeCurrent_ = 1;
}

void TimerPopup::SetTimeText() {
    timerTxt_->SetText(TimeUtils::GetTimeString(timeRest_, ":", false));
}

}  // namespace Infrastructure
