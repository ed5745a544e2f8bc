/*
 * Builds the toolkit's toggle, slider, text input and tab row. Each Add function makes an object,
 * adds the engine or toolkit component that holds the value, and a painter that reads this value
 * when it draws. The toggle alone keeps a second, shown value, which a tween moves towards the
 * real one. Tabs keep the chosen index themselves and restyle every tab when it changes.
 */
#include "quarrow/toolkit/ui/Controls.h"

#include "quarrow/toolkit/buttons/CustomButton.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenService.h"

namespace Infrastructure {

using namespace Engine;

ToggleAnimation::ToggleAnimation(Toggle& toggle) : toggle_(toggle), shown_(toggle.IsOn()) {
    change_ = toggle.OnValueChanged.Subscribe([this](bool isOn) { PlayAnimation(isOn); });
}

// Redraws at the position shown now, so a change of words doesn't disturb a knob on its way.
void ToggleAnimation::SetTexts(std::string on, std::string off) {
    on_ = std::move(on);
    off_ = std::move(off);
    Show(shown_);
}

void ToggleAnimation::OnEnabled() {
    Graphic::OnEnabled();
    move_.Kill();
    // Jumps to the real value, since PlayAnimation ignores changes while the object is inactive.
    // The check is needed because AddToggle sets the text only after adding this component, and
    // Show uses it unchecked.
    if (text_) Show(toggle_.IsOn() ? 1.0f : 0.0f);
}

void ToggleAnimation::PlayAnimation(bool isOn) {
    if (!Object().IsActive()) return;
    // The old move must end first, or two tweens would write the shown value in turn.
    move_.Kill();
    float to = isOn ? 1.0f : 0.0f;
    if (shown_ == to || !BroTweenService::Exists()) {
        Show(to);
        return;
    }
    // Starts from what is shown, not from the opposite end: a toggle flipped back at 0.4 turns
    // round there without a jump.
    move_ = BroTween::Float(
                *this, [this](float on) { Show(on); }, shown_, to, 0.16f)
                .SetEase(Ease::OutQuad)
                .SetUpdate(true)
                .Play();
}

void ToggleAnimation::Show(float on) {
    shown_ = on;
    bool isOn = on > 0.5f;
    // On a toggle of 156 by 80 this keeps 72 clear for the knob, and with 12 on the other side
    // leaves 72 for the text. Side, words and colour all switch together once the knob is past the
    // middle.
    float free = GetRectTransform().Size().y * 0.9f;  // where the knob lies
    Place(*text_).Fill({isOn ? 12 : free, isOn ? free : 12, 0, 0});
    text_->SetText(isOn ? on_ : off_);
    text_->SetLook(Style::ButtonText(Style::NoteText, isOn ? Tone::Green : Tone::Grey));
    Repaint();
}

void ToggleAnimation::Paint(Painter& painter, const Rect& rect) const {
    Style::Toggle(painter, rect, shown_);
}

Toggle& AddToggle(SceneObject& parent, bool isOn) {
    SceneObject& object = Place(parent.AddChild("Toggle")).Size(156, 80);
    Toggle& toggle = object.Add<Toggle>(isOn);
    ToggleAnimation& picture = object.Add<ToggleAnimation>(toggle);
    picture.SetTouchMargin((Style::TouchArea - 80) / 2);
    // Must come before Show, which places and fills this text.
    picture.text_ = AddText(object, {}, {.size = Style::NoteText});
    picture.Show(isOn ? 1.0f : 0.0f);
    return toggle;
}

Slider& AddSlider(SceneObject& parent, float width) {
    SceneObject& object = Place(parent.AddChild("Slider")).Size(width, 36);
    Slider& slider = object.Add<Slider>();
    object
        .Add<Shape>(
            [&slider](Painter& paint, const Rect& rect) { Style::Slider(paint, rect, slider.Share()); })
        .SetTouchMargin(42);
    return slider;
}

TextInput& AddInput(SceneObject& parent, float width, std::string placeholder) {
    SceneObject& object = Place(parent.AddChild("Input")).Size(width, 108);
    Text& hint = AddText(object, std::move(placeholder),
                         {.color = Color::Rgb(0xA99CCB), .weight = Style::SemiBold, .align = AlignX::Left});
    Text& shown = AddText(object, {}, {.weight = Style::SemiBold, .align = AlignX::Left});
    // Hint and typed text share the same insets, so the typing begins where the hint stood.
    for (Text* text : {&hint, &shown}) Place(*text).Fill({36, 36, 0, 0});
    TextInput& input = object.Add<TextInput>(shown, &hint);
    object.Add<Shape>(
        [&input](Painter& paint, const Rect& rect) { Style::Input(paint, rect, input.IsFocused()); });
    return input;
}

void Tabs::Choose(int index) {
    if (chosen_ == index) return;
    // Set before Show and the event, as the tab painters ask for the chosen index and listeners
    // may too. Choosing the current tab again raises nothing.
    chosen_ = index;
    Show();
    OnChosen.Raise(index);
}

void Tabs::Show() const {
    for (int i = 0; i < static_cast<int>(labels_.size()); ++i) {
        bool isChosen = i == chosen_;
        Text& label = *labels_[static_cast<size_t>(i)];
        label.SetFontSize(isChosen ? 44 : 38);
        label.SetLook(isChosen ? Style::ButtonText(44, Tone::Blue) : Style::InkText(Style::SoftInk));
        // The label's parent is the tab object that holds the shape. All tabs are repainted, so
        // the one left behind turns quiet as well.
        label.Object().Parent()->Get<Shape>().Repaint();
    }
}

Tabs& AddTabs(SceneObject& parent, const std::vector<std::string>& names, float width) {
    constexpr float Gap = 20;
    float height = Style::XS.height, count = static_cast<float>(names.size());
    // Gaps lie only between tabs: three of width 200 take 640, and the third starts at 440.
    SceneObject& object = Place(parent.AddChild("Tabs")).Size(width * count + Gap * (count - 1), height);
    Tabs& tabs = object.Add<Tabs>();
    for (int i = 0; i < static_cast<int>(names.size()); ++i) {
        SceneObject& tab = Place(object.AddChild("Tab"))
                               .Size(width, height)
                               .In(Spot::Left, {static_cast<float>(i) * (width + Gap), 0});
        CustomButton& button = tab.Add<CustomButton>();
        tab.Add<Shape>([&tabs, &button, i](Painter& paint, const Rect& rect) {
               if (tabs.Chosen() != i) return Style::QuietTab(paint, rect);
               Style::Button(paint, rect,
                             {.tone = Tone::Blue, .isPressed = button.IsPressed(), .rim = Style::ThinRim});
           })
            .SetTouchMargin(18);
        Text& label = AddText(tab, names[static_cast<size_t>(i)]);
        Place(label).Fill({12, 12, 0, 7});
        // Added in index order, which Show relies on to match a label with the chosen index.
        tabs.labels_.push_back(label);
        tabs.clicks_ += button.OnClick.Subscribe([&tabs, i] { tabs.Choose(i); });
    }
    // Styles the first choice directly, without Choose, so no event is raised while the row is
    // being built.
    tabs.Show();
    return tabs;
}

}  // namespace Infrastructure
