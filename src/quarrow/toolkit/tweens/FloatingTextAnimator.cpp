/*
 * Plays a pop-up text in three stages, show, stay and hide, on one scene object and its canvas
 * group. One kind lays the stages out as a tween sequence and keeps its handle; the other steps
 * through states in Update with timers of its own. Either start resets the object first, so that
 * the offsets count from zero. The owner hears of the begin and the end through the bound
 * callbacks.
 */
#include "quarrow/toolkit/tweens/FloatingTextAnimator.h"

#include "engine/scene/World.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Infrastructure {

using Engine::Vec3;

void FloatingTextAnimatorBase::Bind(std::function<void()> onStart, std::function<void()> onStop) {
    onStart_ = std::move(onStart);
    onStop_ = std::move(onStop);
}

// The owner may bind anew from within.
void FloatingTextAnimatorBase::OnBeginCallback() const {
    // The copy keeps the function alive while it runs, even if Bind replaces the member meanwhile.
    if (auto callback = onStart_) callback();
}
void FloatingTextAnimatorBase::OnStopCallback() const {
    if (auto callback = onStop_) callback();
}

void FloatingTextAnimatorBase::ResetState() {
    if (root_) {
        Root().SetLocalScale(Vec3(1));
        Root().SetLocalPosition(Vec3(0));
    }
    if (canvasGroup_) canvasGroup_->SetAlpha(1);
}

void FloatingTextAnimatorTween::StartPlay() {
    // Comes first because GetSequence takes the current position as its start; a text that had
    // drifted would begin there.
    ResetState();
    GetSequence().Play();
}

void FloatingTextAnimatorTween::StopPlay() {
    // This kill does not run OnComplete, so the owner is told by the line below.
    animationSeq_.Kill();
    OnStopCallback();
}

void FloatingTextAnimatorTween::ResetState() {
    animationSeq_.Kill();
    FloatingTextAnimatorBase::ResetState();
}

BroTweenSafe FloatingTextAnimatorTween::GetSequence(std::function<void()> showPositionCallback) {
    constexpr float BeforeShown = 0.15f;
    const Vec3 start = Root().LocalPosition();
    const Vec3 shown = start + params_.showPosOffset;
    BroSequence& sequence = BroTween::Sequence();
    sequence.OnComplete(*this, [this] { OnStopCallback(); })
        .InsertCallback(0, *this, [this] { OnBeginCallback(); })
        .Insert(0, BroTween::ScaleByCurve(Root(), params_.showScaleDuration, params_.showScaleCurve))
        .Insert(0, BroTween::PositionLocal(Root(), start, shown, params_.showMoveDuration)
                       .SetEase(params_.showMoveSpeedCurve));
    if (showPositionCallback) {
        sequence.InsertCallback(params_.showMoveDuration - BeforeShown, *this,
                                std::move(showPositionCallback));
    }
    sequence.AppendInterval(params_.stayDuration);
    // Read before the inserts, which lengthen the sequence, so that drift and fade start together.
    // With the default values it is 0.3 + 0.4 = 0.7 s.
    const float hide = sequence.Duration();
    sequence
        .Insert(hide, BroTween::PositionLocal(Root(), shown, shown + params_.hidePosOffset,
                                              params_.hideMoveDuration)
                          .SetEase(params_.hideMoveSpeedCurve))
        .Insert(hide, BroTween::FadeCanvasGroup(*canvasGroup_, params_.fadeoutAlpha, params_.fadeoutDuration)
                          .SetEase(params_.fadeoutCurve));
    totalTime_ = sequence.Duration();
    return animationSeq_ = sequence.ToSafe();
}

// The default values give 1.55 s here, while the sequence of the other kind lasts 1 s.
float FloatingTextAnimatorUpdate::TotalTime() const {
    return params_.showScaleDuration + params_.showMoveDuration + params_.stayDuration +
           params_.hideMoveDuration + params_.fadeoutDuration;
}

void FloatingTextAnimatorUpdate::StartPlay() {
    // The state falls back to None, or EnterState would ignore a second Show during the first.
    ResetState();
    OnBeginCallback();
    EnterState(State::Show);
    SetEnabled(true);
}

void FloatingTextAnimatorUpdate::StopPlay() {
    // Off before the callback, since an owner that restarts the text from within must find it
    // enabled afterwards.
    SetEnabled(false);
    OnStopCallback();
}

void FloatingTextAnimatorUpdate::ResetState() {
    state_ = State::None;
    FloatingTextAnimatorBase::ResetState();
}

void FloatingTextAnimatorUpdate::EnterState(State state) {
    if (std::exchange(state_, state) == state) return;
    stayTime_ = scaleTime_ = moveTime_ = fadeTime_ = 0;
    // Hide starts where Show ended: with offsets of 40 and 60 it runs from 40 to 100.
    startPosition_ = Root().LocalPosition();
    targetPosition_ = startPosition_ + (state == State::Show ? params_.showPosOffset : params_.hidePosOffset);
    if (state == State::Show) Root().SetLocalScale(params_.showScaleCurve.Evaluate(0));
}

void FloatingTextAnimatorUpdate::Update() {
    if (!root_ || !canvasGroup_) return SetEnabled(false);
    const float dt = GetWorld().Clock().UnscaledDelta();
    switch (state_) {
        case State::None:
            break;
        case State::Show: {
            // Kept in a variable so that scale and move both advance in each frame; the longer one
            // decides when Stay begins.
            bool scales = TryScale(dt);
            if (!TryMove(dt, params_.showMoveDuration, params_.showMoveSpeedCurve) && !scales)
                EnterState(State::Stay);
            break;
        }
        case State::Stay:
            if (stayTime_ >= params_.stayDuration)
                EnterState(State::Hide);
            else
                stayTime_ += dt;
            break;
        case State::Hide: {
            bool moves = TryMove(dt, params_.hideMoveDuration, params_.hideMoveSpeedCurve);
            if (!TryFadeout(dt) && !moves) StopPlay();
            break;
        }
    }
}

namespace {

// Moves a time on; answers how far it is, or nothing when it was over before.
std::optional<float> Advance(float& time, float dt, float duration) {
    // A duration of zero ends here, before the division.
    if (time >= duration) return std::nullopt;
    time += dt;
    return std::min(time / duration, 1.0f);
}

}  // namespace

bool FloatingTextAnimatorUpdate::TryScale(float dt) {
    auto t = Advance(scaleTime_, dt, params_.showScaleDuration);
    // Blends from the scale of the last frame, so the curve's value counts in full only at t = 1.
    if (t) Root().SetLocalScale(glm::mix(Root().LocalScale(), Vec3(params_.showScaleCurve.Evaluate(*t)), *t));
    return t.has_value();
}

bool FloatingTextAnimatorUpdate::TryMove(float dt, float duration, const Engine::Curve& curve) {
    auto t = Advance(moveTime_, dt, duration);
    if (t)
        Root().SetLocalPosition(
            glm::mix(startPosition_, targetPosition_, std::clamp(curve.Evaluate(*t), 0.0f, 1.0f)));
    return t.has_value();
}

bool FloatingTextAnimatorUpdate::TryFadeout(float dt) {
    auto t = Advance(fadeTime_, dt, params_.fadeoutDuration);
    if (t)
        canvasGroup_->SetAlpha(
            glm::mix(1.0f, params_.fadeoutAlpha, std::clamp(params_.fadeoutCurve.Evaluate(*t), 0.0f, 1.0f)));
    return t.has_value();
}

}  // namespace Infrastructure
