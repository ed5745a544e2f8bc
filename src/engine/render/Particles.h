// Small pictures that fly off, shrink and fade: bursts, sparkles, trails. The arithmetic runs without a
// display, so an effect lasts as long there as on a screen, and game rules may wait for its end. Lengths and
// speeds are in the units of the billboards: the world's units, or pixels in the interface.
//
//     Particles sparks(recipe, random);
//     sparks.Play();
//     each frame: sparks.Update(dt, position); sparks.AppendTo(world.billboards);
#pragma once

#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "engine/render/RenderWorld.h"

namespace Engine {

struct Between {
    float min = 0, max = 0;
};

struct ParticleRecipe {
    int burst = 0;         // at once, when it starts; again at every round of one that repeats
    float rate = 0;        // a second, while it emits
    float duration = 1;    // seconds of one round
    bool repeats = false;  // until it is stopped
    bool follows = false;  // particles move along with their source

    float radius = 0;  // they start anywhere on a disc of this size
    Vec3 direction{0, 1, 0};
    float spread = 180;  // degrees off the direction; 180 is everywhere
    Between speed{1, 1};
    Vec3 gravity{0, 0, 0};
    float drag = 0;  // share of the speed lost in a second, about

    Between life{1, 1};  // seconds
    Between size{1, 1};
    float sizeAtEnd = 1;  // as a share of the size at birth; what swells does so quickly at first
    float fadeIn = 0;     // shares of the life
    float fadeOut = 0.3f;
    Between turn{0, 0};  // degrees
    Between spin{0, 0};  // degrees a second

    std::vector<Color> colors = {{}};        // one by chance
    std::optional<Color> colorAtEnd;         // which all have taken when they begin to fade out
    std::vector<SheetPart> pictures = {{}};  // one by chance
    bool lies = false;
    bool shines = false;
};

class Particles {
public:
    // The generator is the effects' own, so that no picture changes what the game draws from its own.
    Particles(ParticleRecipe recipe, Random& random) : recipe_(std::move(recipe)), random_(random) {}

    const ParticleRecipe& Recipe() const { return recipe_; }
    // From the start; what still flies goes on flying.
    void Play();
    // No more new ones.
    void Stop() { emitting_ = false; }
    void Clear();

    bool IsEmitting() const { return emitting_; }
    int Alive() const { return static_cast<int>(particles_.size()); }
    bool IsPlaying() const { return emitting_ || !particles_.empty(); }

    void Update(float seconds, const Vec3& source);
    void AppendTo(std::vector<Billboard>& billboards) const;

private:
    struct Particle {
        Vec3 position, velocity;
        float age, life, size, turn, spin;
        uint16_t color, picture;
    };

    void Emit(int count);
    float Pick(const Between& range) { return random_.Range(range.min, range.max); }

    ParticleRecipe recipe_;
    Random& random_;
    std::vector<Particle> particles_;
    Vec3 source_{0};
    float time_ = 0;
    float due_ = 0;  // particles that the rate owes
    bool emitting_ = false;
    bool started_ = false;
};

}  // namespace Engine
