#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/ContentFolder.h"
#include "engine/ui/paint/Font.h"

namespace Engine {
namespace {

using testing::ElementsAre;

std::vector<FontFile> Files() {
    ContentFolder content = ContentFolder::BesideProgram();
    std::vector<FontFile> files;
    for (const char* name : {"700-latin.woff", "700-latin-ext.woff", "500-latin.woff"}) {
        files.push_back({name, std::atoi(name), content.ReadBytes(std::string("fonts/") + name)});
    }
    return files;
}

class TextTest : public testing::Test {
protected:
    float Width(std::string_view text, TextStyle style = {}) const { return font_.Measure(text, style).x; }

    // The characters that the lines begin with.
    std::vector<int> LineStarts(std::string_view text, const TextStyle& style) const {
        auto layout = font_.Layout(text, style);
        std::vector<int> starts;
        for (const auto& line : layout->Lines()) {
            starts.push_back(line.glyphCount ? layout->Glyphs()[line.firstGlyph].character : -1);
        }
        return starts;
    }

    Font font_{Files()};
};

TEST_F(TextTest, BreaksLinesBetweenWordsAndOnlyWhereItMust) {
    float twoWords = Width("one two");
    EXPECT_THAT(LineStarts("one two six", {.maxWidth = twoWords}), ElementsAre(0, 8));
    EXPECT_THAT(LineStarts("one two six", {.maxWidth = twoWords - 1}), ElementsAre(0, 4));
    EXPECT_THAT(LineStarts("one two six", {.maxWidth = twoWords, .fit = TextFit::Single}), ElementsAre(0));
    EXPECT_THAT(LineStarts("a\n\nb", {}), ElementsAre(0, -1, 3));
    // A word that no line can hold breaks anywhere, and even a width of nothing ends.
    EXPECT_THAT(LineStarts("WWWWW", {.maxWidth = Width("WW")}), ElementsAre(0, 2, 4));
    EXPECT_THAT(LineStarts("WW", {.maxWidth = 0}), ElementsAre(0, 1));
    EXPECT_EQ(font_.Measure("a\n\nb", {}).y, 3 * font_.Measure("a", {}).y);
}

TEST_F(TextTest, LeavesNoWordAloneOnTheLastOfEvenLines) {
    const TextStyle style{.maxWidth = Width("one two six"), .even = true};
    EXPECT_THAT(LineStarts("one two six ten", style), ElementsAre(0, 8));
    EXPECT_THAT(LineStarts("one two six", style), ElementsAre(0));
    EXPECT_THAT(LineStarts("one two six ten\none two", style), ElementsAre(0, 8, 16));
    // No word is broken for it.
    EXPECT_THAT(LineStarts("WWWWW a b c", {.maxWidth = Width("WWWWW"), .even = true}), ElementsAre(0, 6));
}

TEST_F(TextTest, FitsTheWidthThatItWasMeasuredToHave) {
    for (const char* text : {"Play level 24", "1:58:20", "Win with 30 sec left", "<size=70%>h</size> 02"}) {
        for (float size : {31.7f, 44.0f, 92.3f}) {
            float width = Width(text, {.size = size});
            EXPECT_EQ(LineStarts(text, {.size = size, .maxWidth = width}).size(), 1u) << text << size;
        }
    }
}

TEST_F(TextTest, ShrinksToSeventyPercentBeforeItBreaksLines) {
    const std::string text = "Unlock with the pass";
    float full = Width(text);
    auto smaller = font_.Layout(text, {.maxWidth = full * 0.8f, .fit = TextFit::Shrink});
    EXPECT_EQ(smaller->Lines().size(), 1u);
    EXPECT_NEAR(smaller->Size().x, full * 0.8f, 0.1f);
    TextStyle narrow{.maxWidth = full * 0.5f, .maxHeight = 60, .fit = TextFit::Shrink};
    auto broken = font_.Layout(text, narrow);
    EXPECT_EQ(broken->Lines().size(), 2u);
    EXPECT_FLOAT_EQ(broken->Lines()[0].size, 44 * 0.7f);
    // Two lines fill the width that one had to shrink for, and the height that there is.
    narrow.maxHeight = 200;
    broken = font_.Layout(text, narrow);
    EXPECT_EQ(broken->Lines().size(), 2u);
    EXPECT_NEAR(broken->Size().x, full * 0.5f, full * 0.01f);
    narrow.maxHeight = broken->Size().y - 5;
    EXPECT_NEAR(font_.Layout(text, narrow)->Size().y, narrow.maxHeight, 0.1f);
    const std::string price = "Rp\u00A01.599.000,00";
    auto unbroken = font_.Layout(price, {.maxWidth = Width(price) * 0.5f, .fit = TextFit::Shrink});
    EXPECT_EQ(unbroken->Lines().size(), 1u);
}

TEST_F(TextTest, ReadsItsOwnTagsAndLeavesOthersAsWritten) {
    Sprite coin{.texels = {{0, 0}, {256, 128}}};
    font_.SetSprites([&](std::string_view name) { return name == "coin" ? &coin : nullptr; });

    EXPECT_NEAR(Width("<size=50%>30</size>"), Width("30") / 2, 0.01f);
    EXPECT_NEAR(Width("<size=22><size=200%>30</size></size>"), Width("30"), 0.01f);
    EXPECT_NEAR(Width("<sprite name=\"coin\">"), 44 * TextLayout::SpriteHeight * 2, 0.01f);
    auto red = font_.Layout("a<color=#FF000080>b</color>c", {});
    EXPECT_FALSE(red->Glyphs()[0].color);
    EXPECT_EQ(*red->Glyphs()[1].color, Color::Rgb(0xFF0000, 128 / 255.0f));
    EXPECT_FALSE(red->Glyphs()[2].color);

    struct Case {
        const char* text;
        int characters;
    };
    for (auto [text, characters] : {Case{"<size=70%>1</size>h", 2},
                                    {"<sprite name=coin>5", 2},
                                    {"<sprite name=cow>", 17},
                                    {"1 < 2 > 0", 9},
                                    {"<size=70%", 9},
                                    {"<size=nan>", 10},
                                    {"<color=#12345>", 14},
                                    {"", 0},
                                    {"\xC3\xA9", 1},
                                    {"\xC3", 1},
                                    {"\xF0\x9F\x8D", 3}}) {
        EXPECT_EQ(font_.Layout(text, {})->Characters(), characters) << text;
    }
    EXPECT_EQ(font_.Layout("<size=70%>1</size>", {.rich = false})->Characters(), 18);
}

TEST_F(TextTest, KernsAndPlacesTheCaretInsideLigatures) {
    EXPECT_LT(Width("AV"), Width("A") + Width("V") - 1);
    auto letters = font_.Layout("tt", {});
    ASSERT_EQ(letters->Glyphs().size(), 1u);
    EXPECT_NEAR(letters->CaretX(1), letters->CaretX(2) / 2, 0.01f);
    EXPECT_EQ(letters->CharacterAt(letters->CaretX(1) + 1), 1);
    EXPECT_EQ(letters->CharacterAt(1000), 2);
}

// Letters that the first file lacks come from the next of the same weight.
TEST_F(TextTest, CompletesFilesOfOneWeight) {
    auto layout = font_.Layout("a\xC5\x81", {});
    EXPECT_EQ(layout->Glyphs()[0].face, 0);
    EXPECT_EQ(layout->Glyphs()[1].face, 1);
    EXPECT_NE(layout->Glyphs()[1].index, 0);
}

TEST_F(TextTest, BrokenFilesAreRefusedByNameOrHarmless) {
    const std::vector<uint8_t> whole = Files()[0].bytes;
    EXPECT_THROW(Font({}), FontError);
    for (size_t length = 0; length < whole.size(); length += whole.size() / 40) {
        std::vector<uint8_t> cut(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(length));
        std::vector<uint8_t> changed = whole;
        changed[length] ^= 0x5A;
        for (auto& bytes : {cut, changed}) {
            try {
                Font font({{"broken.woff", 700, bytes}});
                font.Measure("Play 24", {});
            } catch (const FontError& error) {
                EXPECT_THAT(error.what(), testing::HasSubstr("broken.woff"));
            }
        }
    }
}

}  // namespace
}  // namespace Engine
