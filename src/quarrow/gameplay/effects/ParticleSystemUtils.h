// Waiting for an effect to be over: first until it plays, then until its last particle is gone. One that
// never plays is waited for until the token is cancelled.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {
class ParticleSystem;
}

namespace Features::Level::ParticleSystemUtils {

// To the frame.
Engine::Task<> WaitForParticleSystem(const Engine::ParticleSystem& ps, Engine::CancellationToken token);
// Looks only ten times a second.
Engine::Task<> WaitForParticleSystemFinishedOptimized(const Engine::ParticleSystem& ps,
                                                      Engine::CancellationToken token);

}  // namespace Features::Level::ParticleSystemUtils
