#include "quarrow/gameplay/effects/ParticleSystemUtils.h"

#include "engine/render/ParticleSystem.h"
#include "engine/tasks/TaskLoop.h"

namespace Features::Level::ParticleSystemUtils {

using namespace Engine;

namespace {

template <class Pause>
Task<> WaitUntilFinished(Ref<const ParticleSystem> ps, Pause pause) {
    while (ps && !ps->IsPlaying()) co_await pause();
    while (ps && ps->IsPlaying()) co_await pause();
}

}  // namespace

Task<> WaitForParticleSystem(const ParticleSystem& ps, CancellationToken token) {
    return WaitUntilFinished(ps, [token] { return NextFrame(token); });
}

Task<> WaitForParticleSystemFinishedOptimized(const ParticleSystem& ps, CancellationToken token) {
    return WaitUntilFinished(ps, [token] { return Seconds(0.1f, token); });
}

}  // namespace Features::Level::ParticleSystemUtils
