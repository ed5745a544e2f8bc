// An effect in the scene: one or more kinds of particles that start together where the object stands, and as
// large as the object is by then.
//
//     ParticleSystem& burst = hole.AddChild("Burst").Add<ParticleSystem>(world, random, {sparks, smoke});
//     burst.Play();
//     ... burst.IsPlaying()        // until the last spark is out
#pragma once

#include <vector>

#include "engine/render/Particles.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class ParticleSystem final : public Component {
public:
    ParticleSystem(RenderWorld& world, Random& random, std::vector<ParticleRecipe> kinds);

    void Play();
    // No more new ones.
    void Stop();

    bool IsEmitting() const;
    // Whether something still flies or is about to.
    bool IsPlaying() const;

    void LateUpdate() override;
    void OnDisabled() override;

private:
    struct Kind {
        ParticleRecipe recipe;  // for an object of scale 1
        std::unique_ptr<Particles> particles;
    };

    RenderWorld& world_;
    Random& random_;
    std::vector<Kind> kinds_;
    float scale_ = 1;
};

}  // namespace Engine
