/*
 * Keeps one looping scale sequence and starts it again each time it is asked to bounce. Disabling
 * the component kills the loop, so the next enabling builds it anew.
 */
#include "quarrow/toolkit/tweens/ButtonBounceContinuous.h"

#include "quarrow/toolkit/tweens/BroTween.h"

namespace Infrastructure {

void ButtonBounceContinuous::OnCreated() {
    if (target_) defaultScale_ = target_->GetTransform().LocalScale();
}

void ButtonBounceContinuous::PlayBounce() {
    if (!bounceLoop_.TryRewind()) CreateLoop();
    // CreateLoop leaves the handle empty when the target has gone, and playing an empty handle
    // logs a warning.
    if (bounceLoop_.IsValid()) bounceLoop_.Play();
}

void ButtonBounceContinuous::SetBounceRect(Engine::SceneObject& target) {
    target_ = target;
    CreateLoop();
}

void ButtonBounceContinuous::CreateLoop() {
    bounceLoop_.Kill();
    if (!target_) return;
    bounceLoop_ = BroTween::SequenceLoop(params_.betweenDelay, params_.loopCount, LoopType::Restart)
                      .SetUpdate(true)
                      .Append(BroTween::ScaleByCurve(target_->GetTransform(), defaultScale_,
                                                     params_.bounceDuration, params_.bounceCurve))
                      .ToSafe();
}

}  // namespace Infrastructure
