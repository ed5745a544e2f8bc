#include "quarrow/toolkit/popups/OpenCloseAnimator.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::Curve;
using Engine::Task;
using Engine::Vec3;

void OpenCloseAnimator::Deinitialize() {
    ForceStop();
    OnOpenComplete.Clear();
    OnCloseComplete.Clear();
}

void OpenCloseAnimatorSimple::Open() {
    Object().SetActive(true);
    OnOpenComplete.Raise();
}
void OpenCloseAnimatorSimple::Close() {
    Object().SetActive(false);
    OnCloseComplete.Raise();
}
Task<> OpenCloseAnimatorSimple::OpenAsync(CancellationToken) {
    Open();
    co_return;
}
Task<> OpenCloseAnimatorSimple::CloseAsync(CancellationToken) {
    Close();
    co_return;
}

OpenCloseAnimatorCenterScaleSettings OpenCloseAnimatorCenterScaleSettings::ForPopups() {
    using namespace Style::Motion;
    // A cubic that swings over its end comes in with this slope and ends flat; the way out is a square.
    constexpr float InSlope = (1 - PopupInScale) * (3 + PopupOvershoot);
    constexpr float Shrink = 1 - PopupOutScale;
    return {.openDuration = PopupInTime,
            .openScaleCurve = Curve({{0, PopupInScale, 0, InSlope}, {1, 1, 0, 0}}),
            .bgFadeDuration = DimTime,
            .closeScaleCurve = Curve({{0, 0, 0, 0}, {1, Shrink, 2 * Shrink, 0}}),
            .closeDuration = PopupOutTime,
            .bgFadeOutDuration = PopupOutTime};
}

OpenCloseAnimatorCenterScale::OpenCloseAnimatorCenterScale(Engine::CanvasGroup& background,
                                                           Engine::CanvasGroup& content, Settings settings)
    : background_(background), content_(content), settings_(std::move(settings)) {}

void OpenCloseAnimatorCenterScale::Deinitialize() {
    OpenCloseAnimator::Deinitialize();
    openSeq_.Kill();
    closeSeq_.Kill();
}

void OpenCloseAnimatorCenterScale::Open() {
    Object().SetActive(true);
    Show(settings_.alphaMin, 0);
    if (closeSeq_.IsPlaying()) closeSeq_.Kill();  // which ends the wait for the closing
    Play(openSeq_, &OpenCloseAnimatorCenterScale::BuildOpening);
}

void OpenCloseAnimatorCenterScale::Close() {
    if (closeSeq_.IsPlaying()) return;
    Show(1, 1);
    Play(closeSeq_, &OpenCloseAnimatorCenterScale::BuildClosing);
    if (openSeq_.IsPlaying()) openSeq_.Kill();  // which ends the wait for the opening
}

void OpenCloseAnimatorCenterScale::InstantClose() {
    SwitchOff();
    ForceStop();
}

void OpenCloseAnimatorCenterScale::ForceStop() {
    if (openSeq_.IsPlaying()) openSeq_.Kill();
    if (closeSeq_.IsPlaying()) closeSeq_.Kill();
}

void OpenCloseAnimatorCenterScale::ActivateAsInvisible() {
    Show(0, 1);
    content_->SetAlpha(0);
    Object().SetActive(true);
}

Task<> OpenCloseAnimatorCenterScale::OpenAsync(CancellationToken token) {
    Open();
    co_await openSeq_.ToAwaitable(BroTweenCancelBehaviour::Kill, std::move(token));
}

Task<> OpenCloseAnimatorCenterScale::CloseAsync(CancellationToken token) {
    Close();
    co_await closeSeq_.ToAwaitable(BroTweenCancelBehaviour::CompleteWithCallback, std::move(token));
}

void OpenCloseAnimatorCenterScale::Show(float backgroundAlpha, float contentScale) {
    background_->SetAlpha(backgroundAlpha);
    content_->GetTransform().SetLocalScale(contentScale);
}

void OpenCloseAnimatorCenterScale::SwitchOff() {
    content_->GetTransform().SetLocalScale(1);
    Object().SetActive(false);
}

void OpenCloseAnimatorCenterScale::Play(BroTweenSafe& sequence,
                                        BroTweenSafe (OpenCloseAnimatorCenterScale::*build)()) {
    if (!sequence.TryRewind()) sequence = (this->*build)();
    sequence.Play();
}

BroTweenSafe OpenCloseAnimatorCenterScale::BuildOpening() {
    const Settings& s = settings_;
    BroTweenBase& grow = BroTween::Scale(content_->GetTransform(), Vec3(0), Vec3(1), s.openDuration);
    if (!s.openScaleCurve.Empty()) grow.SetEase(s.openScaleCurve);
    return BroTween::Sequence()
        .SetAutoKill(false)
        .SetUpdate(true)
        .Insert(0, BroTween::FadeCanvasGroup(*background_, s.alphaMin, 1.0f, s.bgFadeDuration))
        // Solid early and long: a tray that shows what lies behind it looks like glass.
        .Insert(0, BroTween::FadeCanvasGroup(*content_, 0.0f, 1.0f, s.openDuration).SetEase(Ease::OutQuint))
        .Insert(0, grow)
        .OnComplete(*this, [this] { OnOpenComplete.Raise(); })
        .ToSafe();
}

BroTweenSafe OpenCloseAnimatorCenterScale::BuildClosing() {
    const Settings& s = settings_;
    BroTweenBase& shrink = BroTween::Scale(content_->GetTransform(), Vec3(1), Vec3(0), s.closeDuration);
    if (!s.closeScaleCurve.Empty()) shrink.SetEase(s.closeScaleCurve);
    return BroTween::Sequence()
        .SetAutoKill(false)
        .SetUpdate(true)
        .Insert(0, BroTween::FadeCanvasGroup(*background_, 1.0f, s.alphaMin, s.bgFadeOutDuration))
        .Insert(0, BroTween::FadeCanvasGroup(*content_, 1.0f, 0.0f, s.closeDuration).SetEase(Ease::InCubic))
        .Insert(0, shrink)
        .OnComplete(*this,
                    [this] {
                        SwitchOff();
                        OnCloseComplete.Raise();
                    })
        .ToSafe();
}

}  // namespace Infrastructure
