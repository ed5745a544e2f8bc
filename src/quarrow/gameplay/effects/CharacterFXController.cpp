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
            .life = {0.55f, 0.55f},
            .size = {2.3f, 2.3f},
            .sizeAtEnd = reach,
            .fadeOut = 0.8f,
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

}  // namespace

ParticleSystem& CharacterFXController::AddSystem(const char* name, std::vector<ParticleRecipe> kinds) {
    return Object().AddChild(name).Add<ParticleSystem>(renderWorld_, random_, std::move(kinds));
}

void CharacterFXController::OnCreated() {
    SheetPart glow = EffectPicture(renderWorld_, EffectShape::Glow);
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
    deathParticle_ =
        &AddSystem("Death", {{.burst = 1,
                              .duration = 0.1f,
                              .follows = true,
                              .speed = {0, 0},
                              .life = {0.28f, 0.28f},
                              .size = {3, 3},
                              .sizeAtEnd = 2.2f,
                              .fadeOut = 0.9f,
                              .colors = {Color::Rgb(0xFFF1B0)},
                              .pictures = {glow},
                              .shines = true},
                             Wave(ring, Color::Rgb(0xFF8A3C), 3),
                             {.burst = 26,
                              .duration = 0.1f,
                              .radius = 0.8f,
                              .spread = 65,
                              .speed = {3, 10},
                              .gravity = {0, -9, 0},
                              .drag = 1.6f,
                              .life = {0.5f, 1},
                              .size = {0.5f, 1.2f},
                              .sizeAtEnd = 0.2f,
                              .colors = {gold, Color::Rgb(0xFF7A2A), Color::Rgb(0xF03A3A)},
                              .pictures = {glow}},
                             {.burst = 14,
                              .duration = 0.1f,
                              .radius = 0.9f,
                              .spread = 45,
                              .speed = {1, 3.5f},
                              .drag = 1.2f,
                              .life = {0.7f, 1.1f},
                              .size = {1, 1.8f},
                              .sizeAtEnd = 2,
                              .fadeIn = 0.1f,
                              .fadeOut = 0.7f,
                              .colors = {Color::Rgb(0x3A3352, 0.55f), Color::Rgb(0x5A5274, 0.5f)},
                              .pictures = {glow}}});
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
