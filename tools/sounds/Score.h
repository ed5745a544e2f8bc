// A piece of music as its composer writes it (content/sounds/*.score), played by a synthesiser with the
// instruments of an installed sound font. A piece repeats without a seam.
//
//     tempo 96
//     swing 0.58
//     instrument bass 32 volume 90 pan -10 room 20
//
//     section A
//     chords | C | Am7 | Dm7 G7 |
//     bass   | c2 - - . 1 - 5 . |
//     tune   | e5+g5 . c6! . |
//
//     play A A B
//
// The tempo is in beats a minute, four to a bar; the swing is the share of a beat that its first half takes.
// An instrument is a General MIDI program from 0 to 127, or "drum" with its key. The marks of a bar share its
// time: a note or a degree of the chord, "-" holds it, "." is a rest. "+" joins notes, "!" is louder, "?"
// softer.
//
// A part with fewer bars than the chords starts over. Degrees lie above the chord's root in the part's
// octave, which stands behind its name: "bass:2". A drum's marks are "x".
#pragma once

#include <string>
#include <vector>

#include "sounds/Wave.h"

namespace Sounds {

struct Note {
    double at, length;  // seconds
    int instrument;
    int key;
    int velocity;
};

struct Instrument {
    std::string name;
    int program = 0;
    int drum = -1;  // the key of a drum, which has no pitch
    int volume = 100, pan = 0, room = 40;
};

struct Score {
    std::vector<Instrument> instruments;
    std::vector<Note> notes;
    double seconds = 0;
};

// Throws std::runtime_error with the line that can't be read.
Score ReadScore(const std::string& text);
// Throws std::runtime_error when the synthesiser or its instruments are missing.
Wave Play(const Score& score, const std::string& soundFont, const std::string& workFolder);

}  // namespace Sounds
