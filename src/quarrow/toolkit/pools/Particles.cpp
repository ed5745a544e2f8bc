#include "quarrow/toolkit/pools/Particles.h"

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiParticles.h"
#include "quarrow/toolkit/style/Style.h"

namespace Infrastructure::Pool {

using namespace Engine;

void PoolableParticleSystem::Restart() {
    std::visit([](auto& effect) { effect->Play(); }, effect_);
}

void PoolableParticleSystem::Update() {
    if (!std::visit([](auto& effect) { return effect->IsPlaying(); }, effect_)) ReleaseToPool();
}

void PoolableParticleSystem::OnPoolGet() {
    PoolableObject::OnPoolGet();
    Restart();
}

void PoolableParticleSystem::OnPoolRelease() {
    std::visit([](auto& effect) { effect->Clear(); }, effect_);
    PoolableObject::OnPoolRelease();
}

namespace {

AssetSourceData Effect(const ParticleRecipe& recipe, const std::vector<std::string>& pictures = {}) {
    return ObjectTemplate("Particles", [=](SceneObject& object) -> PoolableParticleSystem& {
        return object.Add<PoolableParticleSystem>(object.Add<UiParticles>(recipe, pictures));
    });
}

const std::vector<Color> Gold = {Style::White, Color::Rgb(0xFFF3B0), Color::Rgb(0xFFC02E)};
const std::vector<Color> Flames = {Color::Rgb(0xFFF4A8), Color::Rgb(0xFFC04F), Color::Rgb(0xFF8424)};

std::vector<Color> ButtonColors() {
    std::vector<Color> colors;
    for (Style::Tone tone : {Style::Tone::Green, Style::Tone::Yellow, Style::Tone::Blue, Style::Tone::Red,
                             Style::Tone::Purple}) {
        colors.push_back(Style::ColorsOf(tone).face.top);
    }
    return colors;
}

// A page may take them as its children while they play.
constexpr PoolSettings OnAPage{.resetParentOnRelease = true};

}  // namespace

ParticlesPool::ParticlesPool()
    : ComponentPool({
          {PoolableParticleType::CurrencyCountSparks, Effect({.burst = 10,
                                                              .duration = 0.05f,
                                                              .speed = {180, 420},
                                                              .drag = 3,
                                                              .life = {0.3f, 0.55f},
                                                              .size = {14, 26},
                                                              .sizeAtEnd = 0.2f,
                                                              .colors = Gold})},
          {PoolableParticleType::WinStreakSplash, Effect({.burst = 22,
                                                          .duration = 0.05f,
                                                          .radius = 40,
                                                          .speed = {260, 620},
                                                          .gravity = {0, -500, 0},
                                                          .drag = 2,
                                                          .life = {0.5f, 0.9f},
                                                          .size = {20, 44},
                                                          .sizeAtEnd = 0,
                                                          .colors = Flames})},
          {PoolableParticleType::FreePaidOfferSparks,
           Effect({.burst = 18,
                   .duration = 0.05f,
                   .speed = {220, 520},
                   .gravity = {0, -700, 0},
                   .drag = 1.5f,
                   .life = {0.5f, 0.8f},
                   .size = {16, 28},
                   .sizeAtEnd = 0.4f,
                   .colors = ButtonColors()}),
           OnAPage},
          {PoolableParticleType::RewardTrackHudProgress, Effect({.burst = 6,
                                                                 .duration = 0.05f,
                                                                 .speed = {120, 300},
                                                                 .drag = 2,
                                                                 .life = {0.4f, 0.6f},
                                                                 .size = {26, 40},
                                                                 .sizeAtEnd = 0.3f,
                                                                 .turn = {0, 360},
                                                                 .spin = {-200, 200}},
                                                                {"star"})},
          {PoolableParticleType::TrailSphere,
           Effect({.rate = 70,
                   .repeats = true,
                   .radius = 8,
                   .speed = {0, 40},
                   .life = {0.25f, 0.45f},
                   .size = {26, 40},
                   .sizeAtEnd = 0,
                   .colors = Gold}),
           OnAPage},
      }) {}

void ParticlesPool::Play(PoolableParticleType type, Vec3 position) {
    if (PoolableParticleSystem* effect = TryGetItem(type)) effect->GetTransform().SetPosition(position);
}

void ParticlesPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().OverPopupRoot());
    SetItemsRoot(PoolableParticleType::CurrencyCountSparks, MainUI().FlyingCurrencyRoot());
    // The pool's own object is on no canvas: what stands there is not drawn.
    SetItemsRoot(PoolableParticleType::RewardTrackHudProgress, MainUI().FlyingCurrencyRoot());
}

}  // namespace Infrastructure::Pool
