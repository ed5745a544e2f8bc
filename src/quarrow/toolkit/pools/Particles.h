// Effects of the interface that play when they are taken, and go back to their pool when the last spark is
// out:
//
//     if (PoolableParticleSystem* sparks = particles.TryGetItem(PoolableParticleType::CurrencyCountSparks))
//         sparks->GetTransform().SetPosition(counter);
//
// A trail goes on until ReleaseToPool.
#pragma once

#include "quarrow/toolkit/pools/ComponentPool.h"

namespace Engine {
class UiParticles;
}

namespace Infrastructure::Pool {

ENGINE_ENUM(PoolableParticleType, int32_t, CurrencyCountSparks = 0, WinStreakSplash = 1,
            FreePaidOfferSparks = 2, RewardTrackHudProgress = 3, TrailSphere = 4);

class PoolableParticleSystem final : public PoolableObject {
public:
    explicit PoolableParticleSystem(Engine::UiParticles& particles);

    void Restart();
    void Update() override;

private:
    void OnPoolGet() override;
    void OnPoolRelease() override;

    Engine::Ref<Engine::UiParticles> particles_;
};

class ParticlesPool final : public ComponentPool<PoolableParticleType, PoolableParticleSystem> {
public:
    ParticlesPool();

private:
    void OnBeforeInitialize() override;
};

}  // namespace Infrastructure::Pool
