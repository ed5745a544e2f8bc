#include "engine/ui/paint/TextComposer.h"

#include <charconv>

#include "engine/base/Text.h"

namespace Engine {
namespace {

constexpr float SmallestShrink = 0.7f;

std::string_view WithoutQuotes(std::string_view value) {
    if (value.size() >= 2 && value.front() == value.back() &&
        (value.front() == '"' || value.front() == '\'')) {
        return value.substr(1, value.size() - 2);
    }
    return value;
}

// "#RRGGBB" or "#RRGGBBAA".
std::optional<Color> ReadColor(std::string_view value) {
    if ((value.size() != 7 && value.size() != 9) || value[0] != '#') return {};
    uint32_t number = 0;
    auto [end, error] = std::from_chars(value.data() + 1, value.data() + value.size(), number, 16);
    if (error != std::errc() || end != value.data() + value.size()) return {};
    if (value.size() == 7) return Color::Rgb(number);
    return Color::Rgb(number >> 8, static_cast<float>(number & 255) / 255.0f);
}

// "70%" of the size around it, or a size.
std::optional<float> ReadSize(std::string_view value, float around) {
    float number = 0;
    auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    if (error != std::errc() || !(number > 0 && number < 10000)) return {};
    std::string_view rest(end, static_cast<size_t>(value.data() + value.size() - end));
    if (rest == "%") return around * number / 100;
    return rest.empty() ? std::optional(number) : std::nullopt;
}

bool EndsWord(char32_t character) {
    return character == U' ' || character == U'-' || character == U'\u2013' || character == U'\u200B';
}

}  // namespace

TextLayout TextComposer::Compose(std::string_view text) {
    layout_.font_ = &font_;
    ReadPieces(text);
    ShapePieces();
    const float scale = style_.fit == TextFit::Shrink ? FittingScale() : 1;
    BreakLines(scale, style_.even);
    PlaceCarets(scale);
    return std::move(layout_);
}

float TextComposer::FittingScale() {
    auto fit = [this](float width) { return std::min(1.0f, style_.maxWidth / std::max(width, 1.0f)); };
    const float line = fit(WidestLine()), word = fit(WidestWord());
    // What can't be broken between words, such as a price, gets as small as it must.
    const float scale = std::min(std::max(SmallestShrink, line), word);
    if (scale <= line) return scale;
    // Broken lines are shorter: the letters grow again as far as there is room.
    BreakLines(scale, true);
    const Vec2 size = std::exchange(layout_.size_, Vec2(0));
    layout_.lines_.clear();
    layout_.glyphs_.clear();
    return std::clamp(scale * std::min(style_.maxWidth / size.x, style_.maxHeight / size.y), scale, word);
}

void TextComposer::ReadPieces(std::string_view text) {
    sizes_ = {style_.size};
    while (!text.empty()) {
        if (style_.rich && text.front() == '<') {
            size_t end = text.find('>');
            if (end != std::string_view::npos && ReadTag(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        char32_t character = TakeCharacter(text);
        if (character != U'\r') Append(character);
    }
}

bool TextComposer::ReadTag(std::string_view tag) {
    if (tag == "/size") {
        if (sizes_.size() > 1) sizes_.pop_back();
        return true;
    }
    if (tag == "/color") {
        if (!colors_.empty()) colors_.pop_back();
        return true;
    }
    auto valueOf = [&](std::string_view start) -> std::optional<std::string_view> {
        if (!tag.starts_with(start)) return {};
        return WithoutQuotes(tag.substr(start.size()));
    };
    if (auto value = valueOf("size=")) {
        auto size = ReadSize(*value, sizes_.back());
        if (size) sizes_.push_back(*size);
        return size.has_value();
    }
    if (auto value = valueOf("color=")) {
        auto color = ReadColor(*value);
        if (color) colors_.push_back(*color);
        return color.has_value();
    }
    if (auto value = valueOf("sprite name=")) {
        const Sprite* sprite = font_.FindSprite(*value);
        if (!sprite) return false;
        layout_.sprites_.push_back(*sprite);
        pieces_.push_back({.text = U"\uFFFC",
                           .size = sizes_.back(),
                           .color = {},
                           .sprite = static_cast<int>(layout_.sprites_.size()) - 1});
        return true;
    }
    return false;
}

void TextComposer::Append(char32_t character) {
    std::optional<Color> color = colors_.empty() ? std::nullopt : std::optional(colors_.back());
    if (pieces_.empty() || pieces_.back().sprite >= 0 || pieces_.back().size != sizes_.back() ||
        pieces_.back().color != color) {
        pieces_.push_back({.text = {}, .size = sizes_.back(), .color = color});
    }
    pieces_.back().text.push_back(character);
}

void TextComposer::ShapePieces() {
    std::vector<Font::Shaped> shaped;
    int character = 0;
    for (const Piece& piece : pieces_) {
        TextLayout::Glyph glyph{
            .size = piece.size, .character = character, .sprite = piece.sprite, .color = piece.color};
        if (piece.sprite >= 0) {
            Vec2 size = layout_.SpriteAt(piece.sprite).Size();
            items_.push_back(
                {.glyph = glyph,
                 .advance = piece.size * TextLayout::SpriteHeight * size.x / std::max(size.y, 1.0f),
                 .character = piece.text.front()});
        } else {
            shaped.clear();
            font_.Shape(piece.text, style_.weight, shaped);
            for (const Font::Shaped& letter : shaped) {
                glyph.face = letter.face;
                glyph.index = letter.glyph;
                glyph.character = character + letter.character;
                char32_t source = piece.text[static_cast<size_t>(letter.character)];
                items_.push_back({.glyph = glyph,
                                  .offset = letter.offset * piece.size,
                                  .advance = source == U'\n' ? 0 : letter.advance * piece.size,
                                  .character = source});
            }
        }
        character += static_cast<int>(piece.text.size());
    }
    layout_.carets_.resize(static_cast<size_t>(character) + 1);
}

float TextComposer::WidestLine() const {
    float widest = 0, width = 0;
    for (const Item& item : items_) {
        width = item.character == U'\n' ? 0 : width + item.advance;
        if (item.character != U' ') widest = std::max(widest, width);
    }
    return widest;
}

float TextComposer::WidestWord() const {
    float widest = 0, width = 0;
    for (const Item& item : items_) {
        if (item.character != U' ' && item.character != U'\n')
            widest = std::max(widest, width += item.advance);
        if (item.character == U'\n' || EndsWord(item.character)) width = 0;
    }
    return widest;
}

size_t TextComposer::LineEnd(size_t first, size_t end, float maxWidth) const {
    size_t afterWord = first;
    float width = 0;
    for (size_t i = first; i < end; ++i) {
        const Item& item = items_[i];
        // A word that is longer than a line breaks where the line ends.
        if (item.character != U' ' && width + item.advance > maxWidth && i > first)
            return afterWord > first ? afterWord : i;
        width += item.advance;
        if (EndsWord(item.character)) afterWord = i + 1;
    }
    return end;
}

float TextComposer::EvenWidth(size_t first, size_t end, float maxWidth) const {
    auto countLines = [&](float width) {
        int lines = 1;
        for (size_t i = first; (i = LineEnd(i, end, width)) < end;) ++lines;
        return lines;
    };
    const int lines = countLines(maxWidth);
    if (lines == 1) return maxWidth;
    // Words stay whole.
    float tooNarrow = std::min(WidestWord(), maxWidth), width = maxWidth;
    for (int i = 0; i < 8; ++i) {
        float between = (tooNarrow + width) / 2;
        (countLines(between) > lines ? tooNarrow : width) = between;
    }
    return width;
}

void TextComposer::BreakLines(float scale, bool even) {
    // A hair of tolerance, or a text would break at the very width that it was measured to have.
    const float maxWidth = style_.fit == TextFit::Single ? std::numeric_limits<float>::infinity()
                                                         : style_.maxWidth / scale + 0.01f;
    for (size_t first = 0; first <= items_.size(); ++first) {
        size_t end = first;
        while (end < items_.size() && items_[end].character != U'\n') ++end;
        const float width = even ? EvenWidth(first, end, maxWidth) : maxWidth;
        do {
            size_t next = LineEnd(first, end, width);
            EndLine(first, next, scale);
            first = next;
        } while (first < end);
    }

    const TextLayout::Line& top = layout_.lines_.front();
    layout_.capitalMiddle_ =
        (top.baseline - font_.CapitalHeight() * top.size + layout_.lines_.back().baseline) / 2;
}

void TextComposer::EndLine(size_t first, size_t end, float scale) {
    TextLayout::Line line{.firstGlyph = static_cast<uint32_t>(layout_.glyphs_.size())};
    float x = 0;
    for (size_t i = first; i < end; ++i) {
        const Item& item = items_[i];
        TextLayout::Glyph glyph = item.glyph;
        glyph.size *= scale;
        glyph.at = Vec2(x, 0) + item.offset * scale;
        x += item.advance * scale;
        line.size = std::max(line.size, glyph.size);
        if (item.character == U' ') continue;
        line.width = x;
        layout_.glyphs_.push_back(glyph);
    }
    if (line.size == 0) line.size = style_.size * scale;
    line.glyphCount = static_cast<uint32_t>(layout_.glyphs_.size()) - line.firstGlyph;

    float height = line.size * style_.lineHeight;
    float letters = (font_.Ascent() + font_.Descent()) * line.size;
    line.baseline = layout_.size_.y + (height - letters) / 2 + font_.Ascent() * line.size;
    for (uint32_t i = line.firstGlyph; i < layout_.glyphs_.size(); ++i)
        layout_.glyphs_[i].at.y += line.baseline;
    layout_.size_ = {std::max(layout_.size_.x, line.width), layout_.size_.y + height};
    layout_.lines_.push_back(line);
}

void TextComposer::PlaceCarets(float scale) {
    std::vector<float>& carets = layout_.carets_;
    float x = 0;
    for (size_t i = 0; i < items_.size(); ++i) {
        auto from = static_cast<size_t>(items_[i].glyph.character);
        size_t to =
            i + 1 < items_.size() ? static_cast<size_t>(items_[i + 1].glyph.character) : carets.size() - 1;
        float advance = items_[i].advance * scale;
        // A ligature shares its width among its letters.
        for (size_t k = from; k < to; ++k) {
            carets[k] = x + advance * static_cast<float>(k - from) / static_cast<float>(to - from);
        }
        x = items_[i].character == U'\n' ? 0 : x + advance;
    }
    carets.back() = x;
}

float TextLayout::CaretX(int character) const {
    return carets_[static_cast<size_t>(std::clamp(character, 0, Characters()))];
}

int TextLayout::CharacterAt(float x) const {
    auto distance = [x](float caret) { return std::abs(caret - x); };
    return static_cast<int>(std::ranges::min_element(carets_, {}, distance) - carets_.begin());
}

}  // namespace Engine
