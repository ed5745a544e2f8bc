/*
 * Reads one small piece and compares its notes as text, then tries texts that must throw.
 */
#include "sounds/Score.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Sounds {
namespace {

std::string Keys(const Score& score) {
    std::string text;
    for (const Note& note : score.notes)
        text += fmt::format("{}@{:.1f}+{:.1f} ", note.key, note.at, note.length);
    return text;
}

TEST(Score, ReadsNotesDegreesAndRests) {
    Score score = ReadScore(R"(
        tempo 60                            // a bar is four seconds
        instrument tune 10
        instrument low 32 volume 80
        section A
        chords | C | Am7 G |
        tune   | c5 - . e5+g5 | . |
        low:2  | 1 5 |
        play A)");
    EXPECT_EQ(score.seconds, 8);
    // One decimal hides the random shifts of up to 0.004 seconds. The held c5 fills its two
    // seconds, while an unheld two-second note lasts 1.94 and prints as 1.9. The tune's notes come
    // before the low part's.
    EXPECT_EQ(Keys(score), "72@0.0+2.0 76@3.0+1.0 79@3.0+1.0 36@0.0+1.9 43@2.0+1.9 45@4.0+1.9 50@6.0+1.9 ");

    for (const char* broken :
         {"tempo fast", "section A\nchords | H |\nplay A", "flute | c5 |", "instrument a 1\nplay B", ""}) {
        EXPECT_THROW(ReadScore(broken), std::exception) << broken;
    }
}

}  // namespace
}  // namespace Sounds
