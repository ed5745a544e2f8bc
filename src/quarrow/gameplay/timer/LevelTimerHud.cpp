#include "quarrow/gameplay/timer/LevelTimerHud.h"

#include "engine/tasks/TaskLoop.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;
using Infrastructure::BroSequence;
using Infrastructure::LoopType;
namespace BroTween = Infrastructure::BroTween;

void LevelTimerHud::Initialize(float maxTime, float timeLeft, Color textDefColor, Color sliderDefColor) {
    Object().SetActive(true);
    SetMaxTime(maxTime);
    SetSliderProgress(timeLeft);
    SetTimeText(static_cast<int>(timeLeft));
    pieces_.time.SetColor(textDefColor);
    pieces_.bar.SetColor(sliderDefColor);
    currentColor_ = sliderDefColor;
}

void LevelTimerHud::SetFrame(std::optional<Style::Tone> tone) {
    pieces_.frame.Object().SetActive(tone.has_value());
    if (tone) pieces_.frame.SetColor(Style::ColorsOf(*tone).face.bottom);
}

void LevelTimerHud::Deinitialize() {
    StopAnimations();
    RemoveFreezeFxInstant();
    pieces_.mainRoot.GetTransform().SetLocalScale(1);
    Object().SetActive(false);
}

void LevelTimerHud::SetTimeText(int seconds) {
    pieces_.time.SetText(Infrastructure::TimeUtils::GetTimeString(seconds, ":", true));
}

void LevelTimerHud::SetMaxTime(float maxTime) {
    pieces_.slider.SetRange(0, maxTime);
    shownShare_ = -1;
}

void LevelTimerHud::SetSliderProgress(float value) {
    pieces_.slider.SetValueWithoutNotify(value);
    // Painted anew when it has moved by half a pixel, not every frame.
    float step = 0.5f / pieces_.bar.GetRectTransform().Size().x;
    if (std::abs(pieces_.slider.Share() - shownShare_) < step) return;
    shownShare_ = pieces_.slider.Share();
    pieces_.bar.Repaint();
}

void LevelTimerHud::DoTextColorYoyo(const Curve& ease, Color defaultColor, Color lowColor, float duration) {
    textColorTween_.Kill();
    BroSequence& pulse = BroTween::SequenceLoop(-1, LoopType::Yoyo);
    pulse.Append(BroTween::ColorText(pieces_.time, defaultColor, lowColor, duration).SetEase(ease));
    textColorTween_ = pulse.Play();
}

void LevelTimerHud::TweenSliderColor(const Curve& ease, Color to, float duration) {
    sliderColorTween_.Kill();
    sliderColorTween_ = BroTween::ColorImage(pieces_.bar, to, duration).SetEase(ease).Play();
}

void LevelTimerHud::DoSliderColor(const Curve& ease, Color to, float duration) {
    currentColor_ = pieces_.bar.Color();
    TweenSliderColor(ease, to, duration);
}

void LevelTimerHud::ResetSliderColorToCurrent(const Curve& ease, float duration) {
    TweenSliderColor(ease, currentColor_, duration);
}

void LevelTimerHud::ResetFx(Color textDefColor, Color sliderDefColor) {
    StopAnimations();
    pieces_.time.SetColor(textDefColor);
    pieces_.bar.SetColor(sliderDefColor);
}

void LevelTimerHud::PlayFreezeFx(const Curve& curve, float fromAlpha, float toAlpha, float duration) {
    freezeTween_.Kill();
    if (toAlpha > 0) pieces_.freeze.Object().SetActive(true);
    freezeTween_ = BroTween::FadeCanvasGroup(pieces_.freeze, fromAlpha, toAlpha, duration)
                       .SetEase(curve)
                       .OnComplete(*this,
                                   [this, toAlpha] {
                                       if (toAlpha <= 0) pieces_.freeze.Object().SetActive(false);
                                   })
                       .Play();
}

void LevelTimerHud::RemoveFreezeFxInstant() {
    freezeTween_.Kill();
    sliderColorTween_.Kill();
    pieces_.freeze.Object().SetActive(false);
    pieces_.bar.SetColor(currentColor_);
}

void LevelTimerHud::PlayShake(float duration, float strength, int vibrato) {
    shakeTween_.Complete();  // so that it comes to rest where it began
    shakeTween_ = BroTween::ShakePosition(
                      pieces_.mainRoot.GetTransform(),
                      {.strength = {strength, strength, 0}, .duration = duration, .countPerSec = vibrato})
                      .Play();
}

Task<> LevelTimerHud::PlayAddTimeFxAsync(const TimerTextBoostFxData& fxData, Color defaultColor,
                                         float fromTime, float toTime, CancellationToken token) {
    TimerTextBoostFxData fx = fxData;
    auto scale = [&](float from, float to) {
        scaleTween_.Kill();
        scaleTween_ =
            BroTween::Scale(pieces_.mainRoot.GetTransform(), Vec3(from), Vec3(to), fx.scaleDurationSec)
                .SetEase(fx.scaleCurve)
                .SetUpdate(true)
                .Play();
    };
    textColorTween_.Kill();
    pieces_.time.SetColor(fx.boostColor);
    scale(1, fx.hudScale);
    co_await UnscaledSeconds(fx.scaleDurationSec, token);

    textTween_.Kill();
    textTween_ = BroTween::Int(
                     *this, [this](int seconds) { SetTimeText(seconds); }, static_cast<int>(fromTime),
                     static_cast<int>(toTime), fx.textDurationSec)
                     .SetUpdate(true)
                     .Play();
    co_await UnscaledSeconds(fx.textDurationSec, token);

    scale(fx.hudScale, 1);
    co_await UnscaledSeconds(fx.scaleDurationSec, token);
    pieces_.time.SetColor(defaultColor);
}

void LevelTimerHud::StopAnimations() {
    shakeTween_.Complete();
    for (auto* tween :
         {&textColorTween_, &sliderColorTween_, &scaleTween_, &textTween_, &freezeTween_, &shakeTween_})
        tween->Kill();
}

RectTransform& LevelTimerHud::FlyTargetTransform() const {
    return pieces_.time.GetRectTransform();
}

}  // namespace Features::Level
