// Lets a text ("+1", a reward's amount) pop up, drift, stay, and drift away while it fades. Two kinds behind
// one base: one is a tween sequence on game time, the other moves by itself on unscaled time.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {

struct FloatAnimationParams {
    // The scale and the first move run side by side, and so do the second move and the fade.
    Engine::Curve showScaleCurve = Engine::Curve::Through({{0, 0}, {0.6f, 1.15f}, {1, 1}});
    float showScaleDuration = 0.25f;
    Engine::Curve showMoveSpeedCurve = Engine::Curve::Through({{0, 0}, {0.5f, 0.8f}, {1, 1}});
    Engine::Vec3 showPosOffset{0, 70, 0};
    float showMoveDuration = 0.3f;
    float stayDuration = 0.4f;
    Engine::Curve hideMoveSpeedCurve = Engine::Curve::Through({{0, 0}, {0.5f, 0.2f}, {1, 1}});
    Engine::Vec3 hidePosOffset{0, 50, 0};
    float hideMoveDuration = 0.3f;
    Engine::Curve fadeoutCurve = Engine::Curve::Linear(0, 0, 1, 1);
    float fadeoutAlpha = 0;
    float fadeoutDuration = 0.3f;
};

class FloatingTextAnimatorBase : public Engine::Component {
public:
    FloatingTextAnimatorBase(FloatAnimationParams params, Engine::SceneObject& animatingRoot,
                             Engine::CanvasGroup& canvasGroup)
        : params_(std::move(params)), root_(animatingRoot), canvasGroup_(canvasGroup) {}

    // What the owner does when the text appears and when it has gone.
    void Bind(std::function<void()> onStart, std::function<void()> onStop);
    void Deinitialize() { Bind({}, {}); }

    virtual float TotalTime() const = 0;
    virtual void StartPlay() = 0;
    virtual void StopPlay() = 0;
    // Back to full size and opacity at the parent's pivot, without calling the owner back.
    virtual void ResetState();

protected:
    void OnBeginCallback() const;
    void OnStopCallback() const;
    Engine::Transform& Root() const { return root_->GetTransform(); }

    FloatAnimationParams params_;
    Engine::Ref<Engine::SceneObject> root_;
    Engine::Ref<Engine::CanvasGroup> canvasGroup_;

private:
    std::function<void()> onStart_;
    std::function<void()> onStop_;
};

class FloatingTextAnimatorTween final : public FloatingTextAnimatorBase {
public:
    using FloatingTextAnimatorBase::FloatingTextAnimatorBase;

    // Of the sequence built last.
    float TotalTime() const override { return totalTime_; }
    void StartPlay() override;
    void StopPlay() override;
    void ResetState() override;
    // The animation, not played yet. The callback runs shortly before the text has reached its place.
    BroTweenSafe GetSequence(std::function<void()> showPositionCallback = {});

private:
    BroTweenSafe animationSeq_;
    float totalTime_ = 0;
};

class FloatingTextAnimatorUpdate final : public FloatingTextAnimatorBase {
public:
    using FloatingTextAnimatorBase::FloatingTextAnimatorBase;

    // All lengths added up, also those that run side by side.
    float TotalTime() const override;
    void StartPlay() override;
    void StopPlay() override;
    void ResetState() override;
    void OnCreated() override { SetEnabled(state_ != State::None); }
    void Update() override;

private:
    enum class State : int32_t { None = 0, Show = 1, Stay = 2, Hide = 3 };
    void EnterState(State state);
    // Each answers whether its time was not over yet.
    bool TryScale(float dt);
    bool TryMove(float dt, float duration, const Engine::Curve& curve);
    bool TryFadeout(float dt);

    State state_ = State::None;
    float scaleTime_ = 0, moveTime_ = 0, stayTime_ = 0, fadeTime_ = 0;
    Engine::Vec3 startPosition_{0}, targetPosition_{0};
};

}  // namespace Infrastructure
