// What the hole does to be noticed: bursts and sounds for a new size, for boosters, for super speed, and for
// its death.
#pragma once

#include <functional>

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {
class ParticleSystem;
class RenderWorld;
struct ParticleRecipe;
}  // namespace Engine

namespace Features::Level {

class CharacterFXController final : public Engine::Component {
public:
    explicit CharacterFXController(Engine::RenderWorld& renderWorld) : renderWorld_(renderWorld) {}

    // On an object that is as large as the hole: so are the effects.
    void OnCreated() override;
    // Abandons a death that is still being shown.
    void Deinitialize() { waiting_.Clear(); }

    void PlayLevelUpFX();
    void PlaySizeBoosterFX();
    void PlayBoostBottleFx();
    void SetActiveSuperSpeedFX(bool isActive);
    // Calls back when the last of it has gone.
    void PlayDeathVFX(std::function<void()> callback);

private:
    Engine::ParticleSystem& AddSystem(const char* name, std::vector<Engine::ParticleRecipe> kinds);

    Engine::RenderWorld& renderWorld_;
    Engine::Random random_;  // of its own: what is seen changes nothing in what happens
    Engine::ParticleSystem *lvlUpVfx_ = nullptr, *boosterSizeVfx_ = nullptr, *boostBottleParticle_ = nullptr,
                           *boostSuperSpeedParticle_ = nullptr, *deathParticle_ = nullptr;
    Engine::TaskScope waiting_;
};

}  // namespace Features::Level
