// How a slot of the level's HUD shows that something has arrived: it bounces and throws sparks.
#pragma once

#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class UiParticles;
}

namespace Features::Level {

class CountFx final : public Engine::Component {
public:
    // `root` bounces around a scale of 1.
    CountFx(Engine::Transform& root, Engine::UiParticles& sparks) : root_(root), sparks_(sparks) {}

    // Answers the bounce, to be waited for.
    const Infrastructure::BroTweenSafe& Play();

    void OnDisabled() override;

private:
    Engine::Transform& root_;
    Engine::UiParticles& sparks_;
    Infrastructure::BroTweenSafe bounceTween_;
};

// On a slot whose part `root` is to bounce.
CountFx& AddCountFx(Engine::SceneObject& slot, Engine::SceneObject& root);

}  // namespace Features::Level
