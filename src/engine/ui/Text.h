// A text. Its sizes are real without any display. Rich tags: see paint/TextLayout.h.
//
//     row.Add<Text>("Play", TextStyle{.size = 92}, TextLook{.outline = ink, .outlineWidth = 8, .drop = 6});
#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutSize.h"
#include "engine/ui/paint/Font.h"

namespace Engine {

// Text catches no taps: they reach what lies behind.
class Text final : public Graphic, public ISizedContent {
public:
    explicit Text(std::string text = {}, TextStyle style = {}, TextLook look = {})
        : text_(std::move(text)), style_(style), look_(look) {
        SetRaycastTarget(false);
    }

    const std::string& Value() const { return text_; }
    void SetText(std::string text);

    // The rectangle's size is the room, not the style's; centred lines are even.
    const TextStyle& Style() const { return style_; }
    void SetStyle(const TextStyle& style);
    void SetFontSize(float size);
    // Colours, outline, drop and alignment.
    const TextLook& Look() const { return look_; }
    void SetLook(const TextLook& look);

    // The size that the text takes when lines may be that wide, and its height at a width.
    Vec2 PreferredSize(float maxWidth = std::numeric_limits<float>::infinity()) const;
    float PreferredHeight(float width) const { return PreferredSize(width).y; }

    int CharacterCount() const;
    // For texts that appear letter by letter.
    int MaxVisibleCharacters() const { return look_.visibleCharacters; }
    void SetMaxVisibleCharacters(int count);

    // The letters as they stand in the rectangle.
    std::shared_ptr<const TextLayout> Letters() const;

    float PreferredAlong(Axis axis) const override;
    void Paint(Painter& painter, const Rect& rect) const override;

private:
    std::shared_ptr<const TextLayout> LettersWithin(Vec2 room) const;
    void ContentChanged();

    std::string text_;
    TextStyle style_;
    TextLook look_;
};

}  // namespace Engine
