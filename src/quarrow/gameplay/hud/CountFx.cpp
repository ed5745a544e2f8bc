#include "quarrow/gameplay/hud/CountFx.h"

#include "engine/ui/UiParticles.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTween.h"

namespace Features::Level {

using namespace Engine;

namespace {

constexpr float BounceDuration = 0.3f;

const Curve& BounceCurve() {
    static const Curve curve = Curve::Through({{0, 1}, {0.35f, 1.18f}, {0.7f, 0.96f}, {1, 1}});
    return curve;
}

ParticleRecipe Sparks() {
    return {.burst = 7,
            .duration = 0.05f,
            .radius = 40,
            .speed = {120, 300},
            .drag = 3,
            .life = {0.25f, 0.45f},
            .size = {12, 22},
            .sizeAtEnd = 0.2f,
            .colors = {Style::White, Color::Rgb(0xFFF3B0), Color::Rgb(0xFFC02E)}};
}

}  // namespace

const Infrastructure::BroTweenSafe& CountFx::Play() {
    sparks_.Play();
    if (!bounceTween_.TryPlay()) {
        bounceTween_.Kill();
        bounceTween_ = Infrastructure::BroTween::ScaleByCurve(root_, Vec3(1), BounceDuration, BounceCurve())
                           .SetAutoKill(false)
                           .Play();
    }
    return bounceTween_;
}

void CountFx::OnDisabled() {
    bounceTween_.Kill();
    sparks_.Clear();
}

CountFx& AddCountFx(SceneObject& slot, SceneObject& root) {
    auto& sparks = slot.AddChild("Sparks").Add<UiParticles>(Sparks());
    sparks.SetRaycastTarget(false);
    return slot.Add<CountFx>(root.GetTransform(), sparks);
}

}  // namespace Features::Level
