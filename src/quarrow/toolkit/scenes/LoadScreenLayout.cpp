#include "quarrow/toolkit/scenes/LoadScreenLayout.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/scenes/FruitWhirl.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

using namespace Engine;

namespace {

// So that the words below stay readable on every fruit.
void AddShade(SceneObject& root) {
    Place(root.AddChild("Shade")).FillBottom(560).Add<Shape>([](Painter& paint, const Rect& rect) {
        paint.Area(rect, {Style::Ink.WithAlpha(0), Style::Ink.WithAlpha(0.88f)});
    });
}

// A hole with a strawberry eats its way along.
Bar& AddProgress(SceneObject& root) {
    Bar& bar = AddBar(root, {.width = 818, .height = 80});
    Place(bar).On(Spot::Bottom, {0, 218});
    Hole& hole = AddHole(bar.Object(), 122, "strawberry");
    Place(hole).On(Spot::Left);
    bar.Value().SetHandle(&hole.GetRectTransform());
    return bar;
}

}  // namespace

LoadScreenUI& BuildLoadScreen(SceneObject& parent) {
    SceneObject& root = Place(parent.AddInactiveChild("LoadScreen")).Fill();
    auto& group = root.Add<CanvasGroup>();
    root.Add<FruitWhirl>();
    AddShade(root);

    Text& caption = AddText(root, {}, {.size = 58, .letters = Letters::White});
    Place(caption).Size(900, 90).On(Spot::Bottom, {0, 318});
    Bar& progress = AddProgress(root);
    GameButton& support = AddButton(root, {.tone = Tone::Purple, .size = Style::XS, .width = 240});
    Place(support).On(Spot::Bottom, {0, 84});
    support.SetScaleMod(ScaleMod::None);  // a bounce would wait for the tweens, which start later
    support.Object().SetActive(false);    // until it has its words
    return root.Add<LoadScreenUI>(LoadScreenUI::Pieces{group, progress.Value(), caption, support});
}

}  // namespace Infrastructure
