/*
 * Builds the toolkit's buttons and text links, and keeps their label in step with the painted
 * face. MakeButton wires a GameButton to a shape that paints through PaintFace and to a label; the
 * Add functions then fill in what differs. Content changes rebuild the label's string, while tone
 * and state changes go through ShowState, which restyles the label and repaints. Both the painter
 * and ShowState read the same shown tone and pressed state, so face and letters agree.
 */
#include "quarrow/toolkit/ui/Buttons.h"

#include "engine/ui/UiSystem.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/ui/PopupCloseButton.h"

namespace Infrastructure {

using namespace Engine;

void GameButton::SetText(std::string text) {
    text_ = std::move(text);
    ShowContent();
}

void GameButton::SetPicture(std::string picture) {
    picture_ = std::move(picture);
    ShowContent();
}

void GameButton::SetTone(Tone tone) {
    if (tone_ == tone) return;
    tone_ = tone;
    ShowState();
}

// Rebuilds the whole string from both stored parts, so picture and text can be set in either
// order. Picture "x" with text "Go" gives "<sprite name=x> Go"; the space is there only when both
// are.
void GameButton::ShowContent() {
    std::string picture = picture_.empty() ? "" : "<sprite name=" + picture_ + ">";
    label_->SetText(picture + (picture.empty() || text_.empty() ? "" : " ") + text_);
}

void GameButton::ShowState() {
    if (!label_) return;  // on its way out
    // The painter's y points down, the rectangle's up.
    Vec2 size = GetRectTransform().Size();
    // The face is worked out as if the button stood at the origin, since only its distances from
    // the top and bottom edges are needed. A pressed face gives other distances, and the label
    // moves with it.
    Rect face = Style::ButtonFace({{0, 0}, size}, IsPressed());
    float side = isRound_ ? 0 : size.y * 0.2f;
    Place(*label_).Fill({side, side, face.min.y, size.y - face.Max().y});
    // Keeps the label's own font size, which differs between kinds of button, and replaces the
    // colour with the outline of the tone shown now.
    label_->SetLook(LookOf({.size = label_->Style().size,
                            .letters = Letters::White,
                            .color = Style::ColorsOf(ShownTone()).outline}));
    Find<Graphic>()->Repaint();
}

void GameButton::PaintFace(Painter& paint, const Rect& rect) const {
    float rim = rect.size.y > Style::XS.height ? Style::ButtonLook().rim : Style::ThinRim;
    Style::Button(paint, rect,
                  {.tone = ShownTone(), .isPressed = IsPressed(), .isRound = isRound_, .rim = rim});
    if (hasCross_) {
        // Centred on the face rather than on the whole rectangle, so the cross follows the face
        // when pressed.
        Style::Cross(paint, Style::ButtonFace(rect, IsPressed()).Center(), rect.size.y / 2,
                     Style::ColorsOf(ShownTone()).outline);
    }
}

GameButton& MakeButton(SceneObject& object, GameButton& button, Vec2 size, float textSize) {
    Place(object).Size(size);
    auto& face =
        object.Add<Shape>([&button](Painter& paint, const Rect& rect) { button.PaintFace(paint, rect); });
    // Widens the touch area by half of what the shorter side lacks: 20 units short of TouchArea
    // gives a margin of 10 on each side. Larger buttons get none.
    face.SetTouchMargin(std::max(0.0f, (Style::TouchArea - std::min(size.x, size.y)) / 2));
    if (size.y >= Style::L.height)
        button.SetPreset(ButtonPreset::GlobalDefaultHarder);  // a screen's main one
    button.label_ = AddText(object, {}, {.size = textSize});
    // The label has to be set by now, because ShowState returns early without one. The call after
    // this gives the button its first look without waiting for a state change.
    button.stateChange_ = button.OnStateChanged.Subscribe([&button](SelectableState) { button.ShowState(); });
    button.ShowState();
    return button;
}

GameButton& AddButton(SceneObject& parent, const ButtonSpec& spec) {
    SceneObject& object = parent.AddChild("Button");
    float height = spec.size.height;
    GameButton& button =
        MakeButton(object, object.Add<GameButton>(spec.tone), {spec.width, height}, spec.size.text);
    button.SetPicture(spec.picture);
    button.SetText(spec.text);
    // Has to follow SetPicture and SetText, as it measures the finished label. At height 100 a
    // label 200 wide makes a button of 290, while one of 20 gets the minimum of 150.
    if (spec.width == 0) {
        object.Rectangle().SetWidth(
            std::max(button.Label().PreferredSize().x + height * 0.9f, height * 1.5f));
    }
    return button;
}

GameButton& AddRoundButton(SceneObject& parent, Tone tone, std::string picture, std::string text) {
    SceneObject& object = parent.AddChild("Button");
    GameButton& button = MakeButton(object, object.Add<GameButton>(tone, true), Vec2(Style::RoundButton), 68);
    button.SetPicture(std::move(picture));
    button.SetText(std::move(text));
    return button;
}

GameButton& AddCloseButton(SceneObject& parent) {
    GameButton& button = AddRoundButton(parent, Tone::Red, {});
    button.Object().SetName("Close");
    button.Object().Add<PopupCloseButton>();
    // PaintFace reads this flag at each painting, so the cross needs neither picture nor text.
    button.hasCross_ = true;
    return button;
}

void LinkButton::SetText(std::string text) {
    label_->SetText(std::move(text));
    // The underline spans the whole rectangle, so the width must follow the words. The 100 given
    // in AddLink is replaced here at once.
    GetRectTransform().SetWidth(label_->PreferredSize().x);
}

LinkButton& AddLink(SceneObject& parent, std::string text) {
    SceneObject& object = Place(parent.AddChild("Link")).Size(100, 50);
    object
        .Add<Shape>([](Painter& paint, const Rect& rect) {
            // The painter's y points down, so on a link 50 high the line runs from 46 to 49.
            paint.Box({{0, rect.size.y - 4}, {rect.size.x, 3}},
                      {.fill = Style::Grape.bottom.WithAlpha(0.6f)});
        })
        .SetTouchMargin(Style::RowGap);  // up to the next one of a column, not over it
    Text& label = AddText(object, {}, {.size = 38, .color = Style::Grape.bottom, .weight = Style::SemiBold});
    LinkButton& link = object.Add<LinkButton>(label);
    link.SetText(std::move(text));
    return link;
}

}  // namespace Infrastructure
