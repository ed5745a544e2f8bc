// Turns a text into a TextLayout: reads its tags, shapes its letters, breaks and stacks its lines. Only Font
// uses it.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/paint/Font.h"

namespace Engine {

class TextComposer {
public:
    TextComposer(const Font& font, const TextStyle& style) : font_(font), style_(style) {}

    TextLayout Compose(std::string_view text);

private:
    // Characters in a row that look alike.
    struct Piece {
        std::u32string text;
        float size = 0;
        std::optional<Color> color;
        int sprite = -1;
    };
    // What takes up room in a line.
    struct Item {
        TextLayout::Glyph glyph;
        Vec2 offset{0, 0};
        float advance = 0;
        char32_t character = 0;
    };

    void ReadPieces(std::string_view text);
    bool ReadTag(std::string_view tag);
    void Append(char32_t character);
    void ShapePieces();
    // How small the letters get.
    float FittingScale();
    float WidestLine() const;
    float WidestWord() const;
    // Where the line that starts at `first` ends.
    size_t LineEnd(size_t first, size_t end, float maxWidth) const;
    // The narrowest width that needs no more lines than `maxWidth`.
    float EvenWidth(size_t first, size_t end, float maxWidth) const;
    void BreakLines(float scale, bool even);
    void EndLine(size_t first, size_t end, float scale);
    void PlaceCarets(float scale);

    const Font& font_;
    const TextStyle& style_;
    TextLayout layout_;
    std::vector<Piece> pieces_;
    std::vector<float> sizes_;
    std::vector<Color> colors_;
    std::vector<Item> items_;
};

}  // namespace Engine
