// What players set: switches, sliders, texts to type, a choice of tabs.
//
//     Toggle& music = AddToggle(row, isMusicOn);
//     changes_ += music.OnValueChanged.Subscribe([this](bool isOn) { SetMusic(isOn); });
//     TextInput& name = AddInput(card, 470, "Your name");
#pragma once

#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure {

// The moving picture of a switch, beside its Toggle, which it follows by itself.
class ToggleAnimation final : public Engine::Graphic {
public:
    explicit ToggleAnimation(Engine::Toggle& toggle);
    void SetTexts(std::string on, std::string off);

    // Only while the object is on.
    void PlayAnimation(bool isOn);

    // A change while it was off needs no animation.
    void OnEnabled() override;
    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override;

private:
    friend Engine::Toggle& AddToggle(Engine::SceneObject& parent, bool isOn);
    void Show(float on);

    Engine::Toggle& toggle_;
    Engine::Ref<Engine::Text> text_;
    std::string on_ = "On", off_ = "Off";
    float shown_;
    BroTweenSafe move_;
    Engine::Subscription change_;
};
Engine::Toggle& AddToggle(Engine::SceneObject& parent, bool isOn = false);

Engine::Slider& AddSlider(Engine::SceneObject& parent, float width);
Engine::TextInput& AddInput(Engine::SceneObject& parent, float width, std::string placeholder);

// Small tabs in a row; one is chosen.
class Tabs final : public Engine::Component {
public:
    Engine::Event<int> OnChosen;

    int Chosen() const { return chosen_; }
    void Choose(int index);
    Engine::Text& Label(int index) const { return *labels_.at(static_cast<size_t>(index)); }

private:
    friend Tabs& AddTabs(Engine::SceneObject& parent, const std::vector<std::string>& names, float width);
    void Show() const;

    std::vector<Engine::Ref<Engine::Text>> labels_;
    Engine::Subscriptions clicks_;
    int chosen_ = 0;
};
// `width` of each.
Tabs& AddTabs(Engine::SceneObject& parent, const std::vector<std::string>& names, float width);

}  // namespace Infrastructure
