#include "engine/render/ParticleSystem.h"

#include "engine/scene/World.h"

namespace Engine {
namespace {

Between operator*(Between range, float factor) {
    return {range.min * factor, range.max * factor};
}

ParticleRecipe Scaled(ParticleRecipe recipe, float scale) {
    recipe.radius *= scale;
    recipe.speed = recipe.speed * scale;
    recipe.gravity *= scale;
    recipe.size = recipe.size * scale;
    return recipe;
}

}  // namespace

ParticleSystem::ParticleSystem(RenderWorld& world, Random& random, std::vector<ParticleRecipe> kinds)
    : world_(world), random_(random) {
    for (const ParticleRecipe& recipe : kinds)
        kinds_.push_back({recipe, std::make_unique<Particles>(recipe, random)});
}

void ParticleSystem::Play() {
    float scale = GetTransform().Scale().x;
    if (scale != scale_ && !IsPlaying()) {
        scale_ = scale;
        for (Kind& kind : kinds_)
            kind.particles = std::make_unique<Particles>(Scaled(kind.recipe, scale), random_);
    }
    for (Kind& kind : kinds_) kind.particles->Play();
}

void ParticleSystem::Stop() {
    for (Kind& kind : kinds_) kind.particles->Stop();
}

bool ParticleSystem::IsEmitting() const {
    return std::ranges::any_of(kinds_, [](const Kind& kind) { return kind.particles->IsEmitting(); });
}

bool ParticleSystem::IsPlaying() const {
    return std::ranges::any_of(kinds_, [](const Kind& kind) { return kind.particles->IsPlaying(); });
}

void ParticleSystem::LateUpdate() {
    for (Kind& kind : kinds_) {
        if (!kind.particles->IsPlaying()) continue;
        kind.particles->Update(GetWorld().Clock().Delta(), GetTransform().Position());
        kind.particles->AppendTo(world_.billboards);
    }
}

void ParticleSystem::OnDisabled() {
    for (Kind& kind : kinds_) kind.particles->Clear();
}

}  // namespace Engine
