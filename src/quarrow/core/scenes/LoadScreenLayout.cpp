#include "quarrow/core/scenes/LoadScreenLayout.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Place.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "quarrow/core/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Infrastructure {

using namespace Engine;

LoadScreenUI& BuildLoadScreen(SceneObject& parent) {
    SceneObject& root = Place(parent.AddInactiveChild("LoadScreen")).Fill();
    auto& group = root.Add<CanvasGroup>();
    root.Add<Shape>([](Painter& paint, const Rect& rect) { paint.Box(rect, {.fill = Style::Table}); });

    SceneObject& caption = Place(root.AddChild("Loading")).Size(900, 90).On(Spot::Bottom, {0, 318});
    auto& captionText = caption.Add<Text>("", TextStyle{.size = 58}, Style::WhiteText(58));

    SceneObject& bar = Place(root.AddChild("Progress")).Size(830, 88).On(Spot::Bottom, {0, 218});
    auto& slider = bar.Add<Slider>();
    slider.SetInteractable(false);
    auto& picture = bar.Add<Shape>(nullptr);
    picture.SetPaint([&slider](Painter& paint, const Rect& rect) { Style::Bar(paint, rect, slider.Share()); });

    SceneObject& support = Place(root.AddChild("Support")).Size(250, Style::XS.height).On(Spot::Bottom, {0, 84});
    auto& button = support.Add<Button>();
    support.Add<Shape>([&button](Painter& paint, const Rect& rect) {
        Style::Button(paint, rect, {.tone = Style::Tone::Purple, .isPressed = button.IsPressed()});
    });
    SceneObject& label = Place(support.AddChild("Label")).Fill({0, 0, 0, 8});
    auto& supportText = label.Add<Text>("", TextStyle{.size = Style::XS.text}, Style::ButtonText(Style::XS.text, Style::Tone::Purple));

    return root.Add<LoadScreenUI>(LoadScreenUI::Pieces{group, slider, captionText, button, supportText, picture});
}

}  // namespace Infrastructure
