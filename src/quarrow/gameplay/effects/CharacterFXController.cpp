#include "quarrow/gameplay/effects/CharacterFXController.h"

#include "engine/render/ParticleSystem.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/effects/EffectPictures.h"
#include "quarrow/gameplay/effects/ParticleSystemUtils.h"

namespace Features::Level {

using namespace Engine;
using Infrastructure::AudioService;
using Infrastructure::SfxType;

namespace {

// Lengths and speeds are for a hole of radius 1.

// A ring that runs outwards over the table.
ParticleRecipe Wave(SheetPart ring, Color color, float reach) {
    return {.burst = 1,
            .duration = 0.1f,
            .follows = true,
            .speed = {0, 0},
            .life = {0.4f, 0.4f},
            .size = {2.3f, 2.3f},
            .sizeAtEnd = reach,
            .fadeOut = 0.7f,
            .colors = {color},
            .pictures = {ring},
            .lies = true};
}

// Little lights that hop out of the hole and fall back.
ParticleRecipe Confetti(SheetPart spark, std::vector<Color> colors, int count) {
    return {.burst = count,
            .duration = 0.1f,
            .radius = 0.9f,
            .direction = {0, 1, 0},
            .spread = 50,
            .speed = {4.5f, 8},
            .gravity = {0, -14, 0},
            .drag = 0.6f,
            .life = {0.5f, 0.95f},
            .size = {0.28f, 0.6f},
            .sizeAtEnd = 0.3f,
            .fadeOut = 0.35f,
            .turn = {0, 90},
            .spin = {-260, 260},
            .colors = std::move(colors),
            .pictures = {spark}};
}

// White-hot light that stands for one moment.
ParticleRecipe Flash(SheetPart blast) {
    return {.burst = 1,
            .duration = 0.1f,
            .follows = true,
            .speed = {0, 0},
            .life = {0.25f, 0.25f},
            .size = {3.6f, 3.6f},
            .sizeAtEnd = 1.6f,
            .fadeOut = 0.6f,
            .turn = {0, 40},
            .pictures = {blast}};
}

// Soft clouds that roll out, swell, turn pale and are gone.
ParticleRecipe Clouds(SheetPart cloud, Color color, int count, float size, Between speed, Between life) {
    return {.burst = count,
            .duration = 0.1f,
            .radius = 0.6f,
            .spread = 88,
            .speed = speed,
            .drag = 3.5f,
            .life = life,
            .size = {0.85f * size, size},
            .sizeAtEnd = 2,
            .fadeOut = 0.45f,
            .turn = {-30, 30},
            .spin = {-25, 25},
            .colors = {color},
            .colorAtEnd = Color::Rgb(0xFFF8EC),
            .pictures = {cloud}};
}

std::vector<ParticleRecipe> Explosion(RenderWorld& world) {
    SheetPart cloud = EffectPicture(world, EffectShape::Cloud);
    const Color white = Color::Rgb(0xFFFFFF), yellow = Color::Rgb(0xFFDD4A), orange = Color::Rgb(0xFF9436),
                plum = Color::Rgb(0x8F6FD0);
    return {Wave(EffectPicture(world, EffectShape::Ring), white, 2.5f),
            Clouds(cloud, plum, 4, 1.1f, {6, 7.5f}, {0.9f, 1.1f}),
            Clouds(cloud, orange, 4, 1.1f, {3.5f, 5}, {0.65f, 0.85f}),
            Clouds(cloud, yellow, 1, 1.5f, {0, 0.5f}, {0.6f, 0.6f}),
            Flash(EffectPicture(world, EffectShape::Blast)),
            Confetti(EffectPicture(world, EffectShape::Spark), {yellow, orange, white}, 16)};
}

}  // namespace

ParticleSystem& CharacterFXController::AddSystem(const char* name, std::vector<ParticleRecipe> kinds) {
    return Object().AddChild(name).Add<ParticleSystem>(renderWorld_, random_, std::move(kinds));
}

void CharacterFXController::OnCreated() {
    SheetPart spark = EffectPicture(renderWorld_, EffectShape::Spark);
    SheetPart ring = EffectPicture(renderWorld_, EffectShape::Ring);
    const Color white = Color::Rgb(0xFFFFFF), gold = Color::Rgb(0xFFD23A), mint = Color::Rgb(0x8CF5A8),
                sky = Color::Rgb(0x6FD4FF);

    lvlUpVfx_ = &AddSystem(
        "LevelUp", {Wave(ring, white, 2), Confetti(spark, {gold, white, Color::Rgb(0xFF8CC0), sky}, 16)});
    boosterSizeVfx_ = &AddSystem(
        "SizeBooster", {Wave(ring, gold, 2.6f), Wave(ring, white, 1.8f), Confetti(spark, {gold, white}, 22)});
    boostBottleParticle_ =
        &AddSystem("BoostBottle", {Wave(ring, mint, 2), Confetti(spark, {mint, white}, 18)});
    boostSuperSpeedParticle_ = &AddSystem("SuperSpeed", {{.rate = 26,
                                                          .duration = 1,
                                                          .repeats = true,
                                                          .radius = 0.9f,
                                                          .spread = 30,
                                                          .speed = {0.3f, 1},
                                                          .life = {0.3f, 0.55f},
                                                          .size = {0.25f, 0.5f},
                                                          .sizeAtEnd = 0.1f,
                                                          .colors = {gold, Color::Rgb(0xFF9A3C)},
                                                          .pictures = {spark}}});
    deathParticle_ = &AddSystem("Death", Explosion(renderWorld_));
}

void CharacterFXController::PlayLevelUpFX() {
    lvlUpVfx_->Play();
    Infrastructure::PlaySound(SfxType::LevelUp);
}

void CharacterFXController::PlaySizeBoosterFX() {
    boosterSizeVfx_->Play();
    Infrastructure::PlaySound(SfxType::SizeBooster);
}

void CharacterFXController::PlayBoostBottleFx() {
    boostBottleParticle_->Play();
    Infrastructure::PlaySound(SfxType::BoostBottle);
}

void CharacterFXController::SetActiveSuperSpeedFX(bool isActive) {
    if (!isActive) {
        boostSuperSpeedParticle_->Stop();
        return;
    }
    boostSuperSpeedParticle_->Play();
    Infrastructure::PlaySound(SfxType::SuperSpeed);
}

void CharacterFXController::PlayDeathVFX(std::function<void()> callback) {
    deathParticle_->Play();
    // A second bomb on its way down kills no second time.
    waiting_.Clear();
    waiting_.Run(
        [](const ParticleSystem& particles, std::function<void()> done, CancellationToken token) -> Task<> {
            co_await ParticleSystemUtils::WaitForParticleSystemFinishedOptimized(particles, token);
            done();
        }(*deathParticle_, std::move(callback), DestroyToken()));
}

}  // namespace Features::Level
