// Buttons as the game's style has them, each made by one call. They vibrate, sound and bounce by themselves.
//
//     GameButton& claim = AddButton(tray, {.size = Style::L, .width = 520, .text = "Claim"});
//     Place(claim).In(Spot::Bottom, {0, 84});
//     clicks_ += claim.OnClick.Subscribe([this] { Claim(); });
//     claim.SetInteractable(false);  // grey
#pragma once

#include "quarrow/toolkit/buttons/CustomButton.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure {

class GameButton final : public CustomButton {
public:
    explicit GameButton(Tone tone, bool isRound = false) : tone_(tone), isRound_(isRound) {}

    Engine::Text& Label() const { return *label_; }
    void SetText(std::string text);
    // Before the text, or alone.
    void SetPicture(std::string picture);
    void SetTone(Tone tone);

private:
    friend GameButton& MakeButton(Engine::SceneObject&, GameButton&, Engine::Vec2, float);
    friend GameButton& AddCloseButton(Engine::SceneObject& parent);
    void PaintFace(Engine::Painter& paint, const Engine::Rect& rect) const;
    // Puts the letters on the face as it is now: sunk in, or grey.
    void ShowState();
    void ShowContent();
    Tone ShownTone() const { return State() == Engine::SelectableState::Locked ? Tone::Grey : tone_; }

    Tone tone_;
    bool isRound_;
    bool hasCross_ = false;
    std::string text_, picture_;
    Engine::Ref<Engine::Text> label_;
    Engine::Subscription stateChange_;
};

struct ButtonSpec {
    Tone tone = Tone::Green;
    Style::ButtonSize size = Style::M;
    float width = 0;  // as the text needs, when not given
    std::string text;
    std::string picture;
};
GameButton& AddButton(Engine::SceneObject& parent, const ButtonSpec& spec);

// A round one with a picture, or with a letter.
GameButton& AddRoundButton(Engine::SceneObject& parent, Tone tone, std::string picture,
                           std::string text = {});
// Closes the popup it stands in.
GameButton& AddCloseButton(Engine::SceneObject& parent);
inline GameButton& AddInfoButton(Engine::SceneObject& parent) {
    return AddRoundButton(parent, Tone::Blue, {}, "i");
}

// Underlined words that can be tapped: for what few players look for.
class LinkButton final : public CustomButton {
public:
    explicit LinkButton(Engine::Text& label) : label_(label) {}
    void SetText(std::string text);

private:
    Engine::Ref<Engine::Text> label_;
};
LinkButton& AddLink(Engine::SceneObject& parent, std::string text);

}  // namespace Infrastructure
