#include "engine/ui/Text.h"

#include "engine/ui/UiSystem.h"

namespace Engine {

void Text::ContentChanged() {
    Repaint();
    MarkLayout(Object());
}

void Text::SetText(std::string text) {
    if (text_ == text) return;
    text_ = std::move(text);
    ContentChanged();
}

void Text::SetStyle(const TextStyle& style) {
    if (style_ == style) return;
    style_ = style;
    ContentChanged();
}

void Text::SetFontSize(float size) {
    TextStyle style = style_;
    style.size = size;
    SetStyle(style);
}

void Text::SetLook(const TextLook& look) {
    look_ = look;
    Repaint();
}

void Text::SetMaxVisibleCharacters(int count) {
    if (look_.visibleCharacters == count) return;
    look_.visibleCharacters = count;
    Repaint();
}

std::shared_ptr<const TextLayout> Text::LettersWithin(Vec2 room) const {
    TextStyle style = style_;
    style.maxWidth = room.x;
    // Only these look at the height; the others keep one layout for all.
    if (style.fit == TextFit::Shrink) style.maxHeight = room.y;
    style.even = look_.alignX == AlignX::Center;
    return Ui().GetFont().Layout(text_, style);
}

std::shared_ptr<const TextLayout> Text::Letters() const {
    return LettersWithin(GetRectTransform().Size());
}
Vec2 Text::PreferredSize(float maxWidth) const {
    return LettersWithin({maxWidth, std::numeric_limits<float>::infinity()})->Size();
}
int Text::CharacterCount() const {
    return Letters()->Characters();
}

float Text::PreferredAlong(Axis axis) const {
    return axis == Axis::X ? PreferredSize().x : PreferredHeight(GetRectTransform().Size().x);
}

void Text::Paint(Painter& painter, const Rect& rect) const {
    TextLook look = look_;
    auto tint = [&](Engine::Color& color) {
        color = {color.r * Color().r, color.g * Color().g, color.b * Color().b, color.a};
    };
    tint(look.fill.top);
    tint(look.fill.bottom);
    painter.Text(*Letters(), rect, look);
}

}  // namespace Engine
