// Effects that play when they are taken, and go back to their pool when the last spark is out:
//
//     particles.Play(PoolableParticleType::CurrencyCountSparks, counter.GetTransform().Position());
//
// A trail goes on until ReleaseToPool. A feature with effects or objects of its own names them in a pool
// whose keys are texts.
#pragma once

#include <variant>

#include "quarrow/toolkit/pools/ComponentPool.h"

namespace Engine {
class ParticleSystem;
class UiParticles;
}  // namespace Engine

namespace Infrastructure::Pool {

ENGINE_ENUM(PoolableParticleType, int32_t, CurrencyCountSparks = 0, WinStreakSplash = 1,
            FreePaidOfferSparks = 2, RewardTrackHudProgress = 3, TrailSphere = 4);

class PoolableParticleSystem final : public PoolableObject {
public:
    // Of the interface, or of the world.
    using Effect = std::variant<Engine::Ref<Engine::UiParticles>, Engine::Ref<Engine::ParticleSystem>>;
    explicit PoolableParticleSystem(Effect effect) : effect_(std::move(effect)) {}

    void Restart();
    void Update() override;

private:
    void OnPoolGet() override;
    void OnPoolRelease() override;

    Effect effect_;
};

class ParticlesPool final : public ComponentPool<PoolableParticleType, PoolableParticleSystem> {
public:
    ParticlesPool();

    // Nothing when too many are out.
    void Play(PoolableParticleType type, Engine::Vec3 position);

private:
    void OnBeforeInitialize() override;
};

// Nothing in the game uses these two yet: they wait for a feature that brings effects of its own.
class ParticlesPoolString final : public ComponentPool<std::string, PoolableParticleSystem> {
public:
    using ComponentPool::ComponentPool;
};
class SceneObjectPoolString final : public ComponentPool<std::string, PoolableSceneObject> {
public:
    using ComponentPool::ComponentPool;
};

}  // namespace Infrastructure::Pool
