
#include "quarrow/toolkit/ui/Texts.h"
#include "engine/base/Log.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Infrastructure {

using namespace Engine;

TextLook LookOf(const TextSpec& spec) {
    TextLook look;
    switch (spec.letters) {
        case Letters::Ink:
            look = Style::InkText(spec.color);
            break;
        case Letters::White:
            look = Style::WhiteText(spec.size, spec.color);
            break;
        case Letters::Plain:
            look = Style::InkText(Style::White);
            break;
        case Letters::Coins:
            look = Style::CoinText(spec.size);
            break;
    }
    look.alignX = spec.align;
    return look;
}

Text& AddText(SceneObject& parent, std::string text, const TextSpec& spec) {
    TextStyle style{.size = spec.size, .weight = spec.weight, .fit = spec.fit};
    return Place(parent.AddChild("Text")).Fill().Add<Text>(std::move(text), style, LookOf(spec));
}

void Icon::SetPicture(std::string picture) {
    if (picture_ == picture && !sprite_) return;
    picture_ = std::move(picture);
    sprite_.reset();
    Repaint();
}

void Icon::SetSprite(Sprite sprite) {
    sprite_ = std::move(sprite);
    Repaint();
}

void Icon::SetCastsShadow(bool casts) {
    castsShadow_ = casts;
    Repaint();
}

void Icon::Paint(Painter& painter, const Rect& rect) const {
    const Sprite* sprite = sprite_            ? &*sprite_
                           : picture_.empty() ? nullptr
                                              : Ui().GetFont().FindSprite(picture_);
    if (!sprite) {
        if (!picture_.empty())
            Log::Warning("[UI] {}: there is no picture '{}'; add it in content/pictures or mend its name",
                         Object().Path(), picture_);
        return;
    }
    Vec2 size = sprite->Size() * std::min(rect.size.x / sprite->Size().x, rect.size.y / sprite->Size().y);
    Rect place{rect.Center() - size / 2.0f, size};
    if (castsShadow_) {
        Style::Picture(painter, *sprite, place);
    } else {
        painter.Picture(*sprite, place);
    }
}

Icon& AddIcon(SceneObject& parent, std::string picture) {
    return Place(parent.AddChild("Icon")).Fill().Add<Icon>(std::move(picture));
}

Icon& AddIcon(SceneObject& parent, std::string picture, float size) {
    return Place(parent.AddChild("Icon")).Size(size).Add<Icon>(std::move(picture));
}

Sign& AddSign(SceneObject& parent, std::string text, Sign::Plate plate, const TextSpec& spec) {
    Sign& sign = parent.AddChild("Sign").Add<Sign>(std::move(plate));
    Text& label = AddText(sign.Object(), std::move(text), spec);
    label.SetStyle({.size = spec.size, .weight = spec.weight, .fit = TextFit::Single});
    sign.label_ = label;
    sign.FitWidth();
    return sign;
}

void Sign::SetText(std::string text) {
    if (label_->Value() == text) return;
    label_->SetText(std::move(text));
    FitWidth();
}

void Sign::SetPlate(Plate plate, const TextSpec& text) {
    plate_ = std::move(plate);
    label_->SetFontSize(text.size);
    label_->SetLook(LookOf(text));
    FitWidth();
    Repaint();
}

void Sign::FitWidth() {
    float width = label_->PreferredSize().x + plate_.padding * 2;
    GetRectTransform().SetSize({std::max(width, plate_.minWidth), plate_.height});
}

namespace {

struct BadgeLook {
    Sign::Plate plate;
    TextSpec text;
};

BadgeLook LookOf(BadgeKind kind) {
    using namespace Style;
    constexpr float Size = 56, Padding = 15;
    switch (kind) {
        case BadgeKind::Count:
            return {{Size, Padding, Size,
                     [](Painter& paint, const Rect& rect) { Badge(paint, rect, Style::BadgeKind::Count); }},
                    {.size = 32}};
        case BadgeKind::More:
            return {{Size, 0, Size,
                     [](Painter& paint, const Rect& rect) {
                         Badge(paint, rect, Style::BadgeKind::Done);
                         Plus(paint, rect.Center(), rect.size.y / 2);
                     }},
                    {.size = 32}};
        case BadgeKind::Done:
            return {{Size, 0, Size,
                     [](Painter& paint, const Rect& rect) { Badge(paint, rect, Style::BadgeKind::Done); }},
                    {.size = 32}};
        case BadgeKind::News:
            break;
    }
    return {{Size, Padding, Size,
             [](Painter& paint, const Rect& rect) { Badge(paint, rect, Style::BadgeKind::News); }},
            {.size = 32, .letters = Letters::Plain}};
}

std::string TextOf(BadgeKind kind, std::string text) {
    if (kind == BadgeKind::Done) return "<sprite name=tick>";
    return kind == BadgeKind::More ? "" : std::move(text);
}

}  // namespace

Sign& AddBadge(SceneObject& parent, BadgeKind kind, std::string text) {
    BadgeLook look = LookOf(kind);
    return AddSign(parent, TextOf(kind, std::move(text)), look.plate, look.text);
}

void SetBadge(Sign& badge, BadgeKind kind, std::string text) {
    BadgeLook look = LookOf(kind);
    badge.Label().SetText(TextOf(kind, std::move(text)));
    badge.SetPlate(look.plate, look.text);
}

Sign& AddTag(SceneObject& parent, std::string text) {
    return AddSign(parent, std::move(text), {49, 22, 132, Style::Tag}, {.size = 32});
}

Sign& AddFlag(SceneObject& parent, std::string text, Tone tone) {
    auto paint = [tone](Painter& painter, const Rect& rect) { Style::Flag(painter, rect, tone); };
    return AddSign(parent, std::move(text), {64, 24, 120, paint},
                   {.size = 38, .letters = Letters::White, .color = Style::ColorsOf(tone).outline});
}

Sign& AddToast(SceneObject& parent, std::string text, bool isTrouble) {
    const Style::ToneColors& red = Style::ColorsOf(Tone::Red);
    Fill fill = isTrouble ? red.face : Style::Night;
    auto paint = [fill](Painter& painter, const Rect& rect) { Style::Toast(painter, rect, fill); };
    return AddSign(parent, std::move(text), {92, 34, 200, paint},
                   {.letters = isTrouble ? Letters::White : Letters::Plain, .color = red.outline});
}

}  // namespace Infrastructure
