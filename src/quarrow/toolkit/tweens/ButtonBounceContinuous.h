// Lets a button swell every few seconds while the component is on, so that the eye finds it.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Infrastructure {

class ButtonBounceContinuous final : public Engine::Component {
public:
    struct Params {
        Engine::Curve bounceCurve = Engine::Curve::Through({{0, 1}, {0.5f, 1.04f}, {1, 1}});
        float bounceDuration = 0.5f;
        float betweenDelay = 3;  // seconds
        int loopCount = -1;      // endless
    };
    explicit ButtonBounceContinuous(Engine::SceneObject& target) : ButtonBounceContinuous(target, Params()) {}
    ButtonBounceContinuous(Engine::SceneObject& target, Params params)
        : target_(target), params_(std::move(params)) {}

    // Another thing to bounce, from the next PlayBounce on.
    void SetBounceRect(Engine::SceneObject& target);
    // Bounces now; the next time comes after the full pause.
    void PlayBounce();

    void OnCreated() override;
    void OnEnabled() override { PlayBounce(); }
    void OnDisabled() override { bounceLoop_.Kill(); }

private:
    void CreateLoop();

    Engine::Ref<Engine::SceneObject> target_;
    Params params_;
    Engine::Vec3 defaultScale_{1};
    BroTweenSafe bounceLoop_;
};

}  // namespace Infrastructure
