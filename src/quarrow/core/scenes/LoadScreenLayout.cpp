/*
 * Builds the load screen's object tree in code and hands its live parts to LoadScreenUI. The root
 * starts inactive; the fruit picture, a dark gradient, the caption, the progress bar and the
 * support button are its direct children. Bar and button are painted from the current state of
 * their Slider and Button, so the paint callbacks hold references to components on the same
 * object. LoadScreenUI is added last, because its Pieces refer to parts built before it.
 */
#include "quarrow/core/scenes/LoadScreenLayout.h"

#include "engine/assets/ModelLibrary.h"
#include "engine/ui/CameraPicture.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Place.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/core/scenes/LoadScreenPicture.h"
#include "quarrow/core/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/ui/Meters.h"

namespace Infrastructure {

using namespace Engine;

LoadScreenUI& BuildLoadScreen(SceneObject& parent) {
    SceneObject& root = Place(parent.AddInactiveChild("LoadScreen")).Fill();
    auto& group = root.Add<CanvasGroup>();
    SceneObject& fruit = Place(root.AddChild("Fruit")).Fill();
    // LoadScreenPicture fetches this Image from its own object when it is enabled and when the
    // screen size changes, so the two have to stay together.
    fruit.Add<Image>().SetKeepsProportions(false);
    fruit.Add<LoadScreenPicture>();
    // The words stand in the dusk.
    SceneObject& dusk = Place(root.AddChild("Dusk")).Fill();
    dusk.Add<Shape>([](Painter& paint, const Rect& rect) {
        // At a height of 1000 the gradient starts at 680 and is 320 high, from fully clear to 85
        // percent Ink.
        Rect lower{{rect.min.x, rect.min.y + rect.size.y * 0.68f}, {rect.size.x, rect.size.y * 0.32f}};
        paint.Box(lower, {.fill = {Style::Ink.WithAlpha(0), Style::Ink.WithAlpha(0.85f)}});
    });

    SceneObject& caption = Place(root.AddChild("Loading")).Size(900, 90).On(Spot::Bottom, {0, 318});
    auto& captionText = caption.Add<Text>("", TextStyle{.size = 58}, Style::WhiteText(58));

    SceneObject& bar = Place(root.AddChild("Progress")).Size(830, 88).On(Spot::Bottom, {0, 218});
    auto& slider = bar.Add<Slider>();
    // The bar only shows progress; the player can't drag it.
    slider.SetInteractable(false);
    auto& picture = bar.Add<Shape>(nullptr);
    picture.SetPaint([&slider](Painter& paint, const Rect& rect) { Style::Bar(paint, rect, slider.Share()); });

    // A hole travels along, hungry for the rest.
    RectTransform& thumb = AddHole(bar, 124, "strawberry").GetRectTransform();

    SceneObject& support = Place(root.AddChild("Support")).Size(250, Style::XS.height).On(Spot::Bottom, {0, 84});
    auto& button = support.Add<Button>();
    support.Add<Shape>([&button](Painter& paint, const Rect& rect) {
        Style::Button(paint, rect, {.tone = Style::Tone::Purple, .isPressed = button.IsPressed()});
    });
    SceneObject& label = Place(support.AddChild("Label")).Fill({0, 0, 0, 8});
    auto& supportText = label.Add<Text>("", TextStyle{.size = Style::XS.text}, Style::ButtonText(Style::XS.text, Style::Tone::Purple));

    return root.Add<LoadScreenUI>(LoadScreenUI::Pieces{group, slider, captionText, button, supportText, picture, thumb});
}

}  // namespace Infrastructure
