#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

// Dusk at the top and the foot of the screen, so that the HUD can be read over any table.
void PaintDusk(Painter& paint, const Rect& rect) {
    constexpr float Beyond = 300;  // what a notch takes from the HUD's rectangle
    const Color dark = Style::Ink.WithAlpha(0.5f), clear = Style::Ink.WithAlpha(0);
    float width = rect.size.x, top = 420, foot = 360;
    paint.Area({{0, -Beyond}, {width, Beyond}}, dark);
    paint.Area({{0, 0}, {width, top}}, {dark, clear});
    paint.Area({{0, rect.size.y - foot}, {width, foot}}, {clear, dark});
    paint.Area({{0, rect.size.y}, {width, Beyond}}, dark);
}

}  // namespace

LevelTimerHud& BuildLevelTimerHud(SceneObject& hud) {
    SceneObject& root = Place(hud.AddInactiveChild("LevelTimer")).Fill();
    Place(root.AddChild("Dusk")).Fill().Add<Shape>(PaintDusk).SetRaycastTarget(false);

    SceneObject& main = Place(root.AddChild("Main")).Size(380, 80).On(Spot::Top, {40, -98});
    auto& slider = main.Add<Slider>();
    slider.SetInteractable(false);
    auto& frame = Place(main.AddChild("Frame")).Fill(-13).Add<Shape>(nullptr);
    frame.SetRaycastTarget(false);
    frame.SetPaint([&frame](Painter& paint, const Rect& rect) {
        paint.Box(rect, {.fill = frame.Color(), .radius = rect.size.y / 2});
    });
    auto& bar = Place(main.AddChild("Bar")).Fill().Add<Shape>(nullptr);
    bar.SetRaycastTarget(false);
    bar.SetPaint([&bar, &slider](Painter& paint, const Rect& rect) {
        Style::Bar(paint, rect, slider.Share(), {.face = Style::FaceOf(bar.Color())});
    });

    SceneObject& frost = Place(main.AddChild("Frost")).Fill();
    auto& freeze = frost.Add<CanvasGroup>();
    frost.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Frost(paint, rect); })
        .SetRaycastTarget(false);
    frost.SetActive(false);

    Text& time = AddText(main, "", {.size = Style::HeadingText, .letters = Letters::White});
    Place(time).Fill({40, 0, 0, 0});
    Icon& clock = AddIcon(main, "more-time", 116);
    Place(clock).On(Spot::Left, {-6, 6});
    return root.Add<LevelTimerHud>(
        LevelTimerHud::Pieces{main, frame, clock.GetRectTransform(), time, slider, bar, freeze});
}

}  // namespace Features::Level
