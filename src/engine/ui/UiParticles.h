// A burst, a shower or a trail of small things among the parts of a screen. It also moves while the game is
// paused. Lengths are in units of the canvas.
//
//     auto& sparks = object.Add<UiParticles>(ParticleRecipe{.burst = 12, .speed = {200, 400}});
//     sparks.Play();
//
// They are round dots in the recipe's colours, or pictures by their names. What has left the source stays
// behind when the object moves on.
#pragma once

#include "engine/render/Particles.h"
#include "engine/ui/Graphic.h"

namespace Engine {

class UiParticles final : public Graphic {
public:
    explicit UiParticles(ParticleRecipe recipe, std::vector<std::string> pictures = {});

    void Play();
    // No more new ones.
    void Stop() { particles_.Stop(); }
    void Clear();
    bool IsPlaying() const { return particles_.IsPlaying(); }

    void Update() override;
    void Paint(Painter& painter, const Rect& rect) const override;

private:
    Vec3 Source() const;

    std::vector<std::string> pictures_;
    Random random_;  // its own: no effect changes what the game draws
    Particles particles_;
    mutable std::vector<Billboard> shown_;
};

}  // namespace Engine
