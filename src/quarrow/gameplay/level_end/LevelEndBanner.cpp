/*
 * Builds the closing banner of a level from scene objects under a new child that fills the parent.
 * Both public functions make that child, add the backdrop first and the ribbon last, and start the
 * tweens and particles at once. They return the child without waiting for any animation, and
 * whoever called them removes the banner by destroying it.
 */
#include "quarrow/gameplay/level_end/LevelEndBanner.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiParticles.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 RibbonSize{740, 160};
constexpr float RibbonHeight = 330;  // over the hole, which is in the middle of the screen

// What shoots up out of the hole and falls back over the screen.
ParticleRecipe Fountain(int count, Between size) {
    // Without drag the fastest pieces would turn after about 2300 / 2600 = 0.88 s and the slowest
    // after 0.42 s, so they are falling again before even the shortest life of 1.2 s is over.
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

SceneObject& AddBanner(SceneObject& parent) {
    return Place(parent.AddChild("LevelEnd")).Fill();
}

void DropRibbon(SceneObject& banner, std::string words, Tone tone) {
    SceneObject& ribbon =
        Place(banner.AddChild("Ribbon")).Size(RibbonSize).On(Spot::Middle, {0, RibbonHeight});
    // The tone is captured by value, because the shape can paint after this function has returned.
    ribbon.Add<Shape>([tone](Painter& paint, const Rect& rect) { Style::Title(paint, rect, tone); })
        .SetRaycastTarget(false);
    Text& text = AddText(
        ribbon, std::move(words),
        {.size = Style::TitleText, .letters = Letters::White, .color = Style::ColorsOf(tone).outline});
    Place(text).Fill({40, 40, 0, 12});

    auto& fade = ribbon.Add<CanvasGroup>();
    // Fully visible after 0.12 s while the scale runs for 0.45 s, so the overshoot of OutBack is
    // seen.
    BroTween::FadeCanvasGroup(fade, 0, 1, 0.12f).Play();
    BroTween::Scale(ribbon.GetTransform(), Vec3(0.4f), Vec3(1), 0.45f).SetEase(Ease::OutBack).Play();
}

}  // namespace

SceneObject& ShowWinBanner(SceneObject& parent, std::string words,
                           const std::vector<std::string>& eatenPictures) {
    SceneObject& banner = AddBanner(parent);
    ParticleRecipe confetti = Fountain(70, {18, 34});
    // Drops whatever colours the recipe starts with, leaving just the six tones.
    confetti.colors.clear();
    for (Tone tone : {Tone::Green, Tone::Yellow, Tone::Blue, Tone::Red, Tone::Orange, Tone::Purple})
        confetti.colors.push_back(Style::ColorsOf(tone).face.top);
    Place(banner.AddChild("Confetti")).On(Spot::Middle).Add<UiParticles>(std::move(confetti)).Play();
    // The same fountain as the confetti, but with fewer and larger pieces: 14 of 110 to 150
    // against 70 of 18 to 34.
    Place(banner.AddChild("Things"))
        .On(Spot::Middle)
        .Add<UiParticles>(Fountain(14, {110, 150}), eatenPictures)
        .Play();
    DropRibbon(banner, std::move(words), Tone::Purple);
    return banner;
}

SceneObject& ShowLoseBanner(SceneObject& parent, std::string words) {
    SceneObject& banner = AddBanner(parent);
    constexpr float Beyond = -400;  // over the whole screen, not only its safe area
    SceneObject& dusk = Place(banner.AddChild("Dusk")).Fill(Beyond);
    dusk.Add<Image>().SetColor(Style::Dim);
    BroTween::FadeCanvasGroup(dusk.Add<CanvasGroup>(), 0, 1, 0.4f).Play();
    DropRibbon(banner, std::move(words), Tone::Red);
    return banner;
}

}  // namespace Features::Level
