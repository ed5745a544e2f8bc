// Texts and pictures of a screen. Both fill their parent until they are placed; a text that is too long for
// its rectangle gets smaller, down to 70 %, and then wraps. Pictures among letters: "<sprite name=coin> 900".
//
//     AddText(card, "Leo", {.weight = Style::SemiBold, .align = AlignX::Left});
//     AddText(slot, "x3", {.letters = Letters::White});
//     Place(AddIcon(slot, "magnet")).Size(112).On(Spot::Middle);
#pragma once

#include "engine/ui/Place.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/style/Style.h"

namespace Infrastructure {

using Style::Tone;

enum class Letters : uint8_t {
    Ink,    // dark, for cards and trays
    White,  // with outline and drop, for pictures, bars and buttons
    Plain,  // white without an outline, for what is dark all over
    Coins,  // golden
};

struct TextSpec {
    float size = Style::RowText;
    Letters letters = Letters::Ink;
    Engine::Color color = Style::Ink;  // of ink letters, or of the outline of white ones
    int weight = Style::Bold;
    Engine::AlignX align = Engine::AlignX::Center;
    // Descriptions wrap: they keep their size and take the lines that they need.
    Engine::TextFit fit = Engine::TextFit::Shrink;
};
Engine::TextLook LookOf(const TextSpec& spec);
Engine::Text& AddText(Engine::SceneObject& parent, std::string text, const TextSpec& spec = {});

// A picture of the interface, by its name in content/pictures or by that of a thing, with the shadow that it
// casts.
class Icon final : public Engine::Graphic {
public:
    explicit Icon(std::string picture) : picture_(std::move(picture)) { SetRaycastTarget(false); }

    const std::string& PictureName() const { return picture_; }
    // An empty name shows nothing.
    void SetPicture(std::string picture);
    // One that no atlas knows by name.
    void SetSprite(Engine::Sprite sprite);
    void SetCastsShadow(bool casts);

    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override;

private:
    std::string picture_;
    std::optional<Engine::Sprite> sprite_;
    bool castsShadow_ = true;
};
Icon& AddIcon(Engine::SceneObject& parent, std::string picture);
Icon& AddIcon(Engine::SceneObject& parent, std::string picture, float size);

// A painted plate that is as wide as its text needs: badges, flags, name tags, toasts.
class Sign final : public Engine::Graphic {
public:
    struct Plate {
        float height;
        float padding;  // on either side of the text
        float minWidth;
        Engine::Shape::PaintFunction paint;
    };
    explicit Sign(Plate plate) : plate_(std::move(plate)) { SetRaycastTarget(false); }

    Engine::Text& Label() const { return *label_; }
    void SetText(std::string text);
    // Takes another look, text and all.
    void SetPlate(Plate plate, const TextSpec& text);

    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override {
        plate_.paint(painter, rect);
    }

private:
    friend Sign& AddSign(Engine::SceneObject& parent, std::string text, Plate plate, const TextSpec& spec);
    void FitWidth();

    Plate plate_;
    Engine::Ref<Engine::Text> label_;
};
Sign& AddSign(Engine::SceneObject& parent, std::string text, Sign::Plate plate, const TextSpec& spec);

enum class BadgeKind : uint8_t { News, Count, More, Done };
// On a corner: red for news, white for how many, green with a plus or a tick.
Sign& AddBadge(Engine::SceneObject& parent, BadgeKind kind, std::string text = {});
void SetBadge(Sign& badge, BadgeKind kind, std::string text = {});
// A name or a short note on white.
Sign& AddTag(Engine::SceneObject& parent, std::string text);
// Over a card's top edge: "Best price".
Sign& AddFlag(Engine::SceneObject& parent, std::string text, Tone tone = Tone::Red);
// A message that floats over everything: red for trouble, dark for news.
Sign& AddToast(Engine::SceneObject& parent, std::string text, bool isTrouble);

}  // namespace Infrastructure
