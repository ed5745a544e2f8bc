// Where the letters of a text stand. Font::Layout makes and keeps it; sizes are real without any display.
//
// Rich texts know <size=70%>, <size=32>, <color=#36C839> with their closing tags, and <sprite name=coin>.
// What is no such tag stays as written. A character is a letter, a space, a line break or a sprite, never a
// tag.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/paint/PaintImage.h"

namespace Engine {

class Font;

enum class TextFit : uint8_t {
    Wrap,    // breaks lines at maxWidth
    Shrink,  // first gets smaller, down to 70 %, and only then breaks lines, never within a word; broken
             // lines are as large as there is room
    Single,  // runs on; only a line break in the text starts a new line
};

struct TextStyle {
    float size = 44;
    int weight = 700;
    float maxWidth = std::numeric_limits<float>::infinity();
    float maxHeight = std::numeric_limits<float>::infinity();  // of broken lines that grow
    TextFit fit = TextFit::Wrap;
    // Makes broken lines about equally long, so that no last word stands alone.
    bool even = false;
    // From one baseline to the next, in sizes.
    float lineHeight = 1.21f;
    // Off for what players typed: their "<" is a "<".
    bool rich = true;

    bool operator==(const TextStyle&) const = default;
};

class TextLayout {
public:
    struct Glyph {
        Vec2 at;  // where its baseline starts; x from the start of its line
        float size = 0;
        uint16_t face = 0;
        uint16_t index = 0;
        int character = 0;
        int sprite = -1;
        std::optional<Color> color;
    };
    struct Line {
        float baseline = 0;
        float width = 0;
        float size = 0;  // of its tallest part
        uint32_t firstGlyph = 0;
        uint32_t glyphCount = 0;
    };

    // The widest line and the height of all.
    Vec2 Size() const { return size_; }
    int Characters() const { return static_cast<int>(carets_.size()) - 1; }
    // For texts of one line: the left edge of a character, or the end behind the last; and the place between
    // two characters that is nearest to x.
    float CaretX(int character) const;
    int CharacterAt(float x) const;
    // The middle between the top of the first line's capitals and the last baseline.
    float CapitalMiddle() const { return capitalMiddle_; }

    // Of a picture among letters, in sizes.
    static constexpr float SpriteHeight = 1.3f;

    const Font& GetFont() const { return *font_; }
    const std::vector<Line>& Lines() const { return lines_; }
    const std::vector<Glyph>& Glyphs() const { return glyphs_; }
    const Sprite& SpriteAt(int index) const { return sprites_[static_cast<size_t>(index)]; }

private:
    friend class TextComposer;

    const Font* font_ = nullptr;
    std::vector<Line> lines_;
    std::vector<Glyph> glyphs_;
    std::vector<Sprite> sprites_;
    std::vector<float> carets_;  // one more than there are characters
    Vec2 size_{0, 0};
    float capitalMiddle_ = 0;
};

}  // namespace Engine
