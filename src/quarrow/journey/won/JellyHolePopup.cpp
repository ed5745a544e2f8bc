#include "quarrow/journey/won/JellyHolePopup.h"

#include "engine/tasks/TaskLoop.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiParticles.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/toolkit/style/Style.h"

namespace Features::Level {

using namespace Engine;
using Infrastructure::AudioService;
using Infrastructure::HapticService;

namespace {

// What shoots up out of the hole, which is in the middle of the screen, and falls back over it.
ParticleRecipe Fountain(int count, Between size) {
    return {.burst = count,
            .duration = 0.1f,
            .radius = 60,
            .direction = {0, 1, 0},
            .spread = 38,
            .speed = {1100, 2300},
            .gravity = {0, -2600, 0},
            .drag = 0.5f,
            .life = {1.2f, 1.9f},
            .size = size,
            .fadeOut = 0.2f,
            .turn = {-30, 30},
            .spin = {-200, 200}};
}

ParticleRecipe Confetti() {
    ParticleRecipe confetti = Fountain(70, {18, 34});
    for (Style::Tone tone : {Style::Tone::Green, Style::Tone::Yellow, Style::Tone::Blue, Style::Tone::Red,
                             Style::Tone::Orange, Style::Tone::Purple})
        confetti.colors.push_back(Style::ColorsOf(tone).face.top);
    return confetti;
}

}  // namespace

void JellyHolePopup::OnBeginOpen() {
    Place(Object().AddChild("Confetti")).On(Spot::Middle).Add<UiParticles>(Confetti()).Play();
    Place(Object().AddChild("Things"))
        .On(Spot::Middle)
        .Add<UiParticles>(Fountain(14, {110, 150}), pictures_)
        .Play();
    Infrastructure::PlaySound(Infrastructure::SfxType::JellyHolePopupOpen);
    Run(CloseLaterAsync(DestroyToken()));
}

Task<> JellyHolePopup::CloseLaterAsync(CancellationToken token) {
    // Not while the last bite is still felt, which would swallow it.
    constexpr float BiteTime = 0.1f;
    co_await UnscaledSeconds(BiteTime, token);
    Infrastructure::Vibrate(Infrastructure::HapticType::Success);
    co_await UnscaledSeconds(ShowTime - BiteTime, token);
    Close();
}

JellyHolePopup& BuildJellyHolePopup(SceneObject& popup) {
    return popup.Add<JellyHolePopup>();
}

}  // namespace Features::Level
