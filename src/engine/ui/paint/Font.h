// A typeface in several weights. It measures texts, and draws each letter once into an image of distances,
// from which the shader cuts letters and outlines that are sharp from 20 to 200 pixels.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/paint/TextLayout.h"

namespace Engine {

class FontError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct FontFile {
    std::string name;
    int weight = 400;
    std::vector<uint8_t> bytes;
};

class Font {
public:
    // Several files of one weight complete each other: the first that has a letter draws it. Throws FontError
    // with the name of a file that can't be read.
    explicit Font(std::vector<FontFile> files);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    // Finds the pictures of <sprite name=..>; null where there is none.
    void SetSprites(std::function<const Sprite*(std::string_view name)> find);

    // Cached: asking again for the same text costs a look-up. The layout must not outlive the font.
    std::shared_ptr<const TextLayout> Layout(std::string_view text, const TextStyle& style) const;
    // The size that a text takes at the style's maxWidth.
    Vec2 Measure(std::string_view text, const TextStyle& style) const { return Layout(text, style)->Size(); }

    // Letters are drawn when they first appear, 0.2 ms each. What is prepared while the game loads can't
    // delay a frame of play.
    void Prepare(std::u32string_view letters, int weight) const;

    // In sizes, from the baseline: the top of the capitals, of all letters, and the depth of the lowest.
    float CapitalHeight() const;
    float Ascent() const;
    float Descent() const;

    // For the Painter and the layout.
    struct Letter {
        Rect texels;  // in Letters()
        Vec2 offset;  // from the pen to the cell's upper left corner, y down, in sizes
        Vec2 extent;  // of the cell, in sizes
        bool isEmpty = true;
    };
    const Letter& LetterOf(uint16_t face, uint16_t glyph) const;
    const std::shared_ptr<const PaintImage>& Letters() const;
    // Distance from the outline, in sizes, that the image's values from 0.5 to 1 span.
    static constexpr float DistanceRange = 16.0f / 96.0f;

    struct Shaped {
        uint16_t face;
        uint16_t glyph;
        int character;
        float advance;
        Vec2 offset;
    };
    // Turns characters into glyphs with kerning and ligatures, in sizes.
    void Shape(std::u32string_view text, int weight, std::vector<Shaped>& out) const;
    const Sprite* FindSprite(std::string_view name) const;

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace Engine
