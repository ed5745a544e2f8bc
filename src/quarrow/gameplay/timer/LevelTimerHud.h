// The clock of a level: the time that is left, as text and as a bar, and everything that happens to them when
// it runs low, is frozen or grows. The level timer drives it.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class CanvasGroup;
class Shape;
class Slider;
class Text;
}  // namespace Engine

namespace Features::Level {

struct TimerTextBoostFxData;

class LevelTimerHud final : public Engine::Component {
public:
    using Color = Engine::Color;
    using Curve = Engine::Curve;

    struct Pieces {
        Engine::SceneObject& mainRoot;  // grows and shakes
        Engine::Shape& frame;           // in the colour of a hard level
        Engine::RectTransform& icon;
        Engine::Text& time;
        Engine::Slider& slider;
        Engine::Shape& bar;  // paints the slider's share in its own colour
        Engine::CanvasGroup& freeze;
    };
    explicit LevelTimerHud(const Pieces& pieces) : pieces_(pieces) {}

    // Shows it.
    void Initialize(float maxTime, float timeLeft, Color textDefColor, Color sliderDefColor);
    void SetFrame(std::optional<Style::Tone> tone);
    void Deinitialize();

    void SetTimeText(int seconds);
    void SetMaxTime(float maxTime);
    void SetSliderProgress(float value);

    // What runs low pulses between the two colours until it is reset.
    void DoTextColorYoyo(const Curve& ease, Color defaultColor, Color lowColor, float duration);
    // The colour from before can be had back.
    void DoSliderColor(const Curve& ease, Color to, float duration);
    void ResetSliderColorToCurrent(const Curve& ease, float duration);
    void ResetFx(Color textDefColor, Color sliderDefColor);

    void PlayFreezeFx(const Curve& curve, float fromAlpha, float toAlpha, float duration);
    void RemoveFreezeFxInstant();
    void PlayShake(float duration, float strength, int vibrato);
    // Counts up to the new time, in real time.
    Engine::Task<> PlayAddTimeFxAsync(const TimerTextBoostFxData& fxData, Color defaultColor, float fromTime,
                                      float toTime, Engine::CancellationToken token);
    void StopAnimations();

    Engine::RectTransform& IconTransform() const { return pieces_.icon; }
    // Where icons that bring time land.
    Engine::RectTransform& FlyTargetTransform() const;

private:
    void TweenSliderColor(const Curve& ease, Color to, float duration);

    Pieces pieces_;
    Color currentColor_;
    float shownShare_ = -1;
    Infrastructure::BroTweenSafe textColorTween_, sliderColorTween_, scaleTween_, textTween_, freezeTween_,
        shakeTween_;
};

LevelTimerHud& BuildLevelTimerHud(Engine::SceneObject& hud);

}  // namespace Features::Level
