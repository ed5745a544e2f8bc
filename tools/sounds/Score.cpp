/*
 * Turns the text of a score into timed notes. Each line is cut into words, and its first word
 * picks what happens: settings and instruments are stored, chords and parts go into the section
 * opened last, and a "play" line walks whole sections and appends their notes. The length of the
 * score is also the clock at which the next section starts. Lines take effect in the order they
 * are read, so tempo, swing and sections must stand before the "play" that uses them. An error on
 * the way is thrown again with its line number in front.
 */
#include "sounds/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/base/Random.h"
#include "sounds/Effects.h"

namespace Sounds {
namespace {

using Words = std::vector<std::string>;
using Bars = std::vector<Words>;

Words Split(const std::string& line) {
    std::istringstream stream(line);
    Words words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

// Reads a whole word as a number. std::stoi stops at the first character that doesn't fit, so "4x"
// would pass as 4 without the check of how much was used.
int Number(const std::string& word) {
    size_t used = 0;
    int number = std::stoi(word, &used);
    if (used != word.size()) throw std::runtime_error("'" + word + "' is no number");
    return number;
}

// The keys of a chord's degrees above its root: "Am7", "F#dim", "Bb", "Cmaj7", "G7", "Dsus", "C6".
struct Chord {
    explicit Chord(const std::string& name) {
        // A second character '#' or 'b' belongs to the root, the rest names the kind: "Bb" is root
        // "Bb" and kind "", "Am7" is root "A" and kind "m7".
        size_t rootLength = name.size() > 1 && (name[1] == '#' || name[1] == 'b') ? 2 : 1;
        std::string lower = name.substr(0, rootLength);
        lower[0] = static_cast<char>(std::tolower(lower[0]));
        // The root is kept as an offset that KeyOf adds octaves to. With c5 as key 72, c0 is 12,
        // so C becomes 0 and A becomes 9.
        root = ReadNote(lower + "0") - 12;
        // Semitones above the root for degrees 3, 5 and 7. Kinds without a seventh hold 12 there,
        // so degree 7 plays the root an octave up; "sus" puts 5 in place of the third, and "9"
        // puts 14 in place of the seventh.
        static const std::map<std::string, std::vector<int>> Kinds = {
            {"", {4, 7, 12}},   {"m", {3, 7, 12}}, {"7", {4, 7, 10}},   {"maj7", {4, 7, 11}},
            {"m7", {3, 7, 10}}, {"6", {4, 7, 9}},  {"sus", {5, 7, 12}}, {"dim", {3, 6, 9}},
            {"m6", {3, 7, 9}},  {"9", {4, 7, 14}}};
        auto kind = Kinds.find(name.substr(rootLength));
        if (kind == Kinds.end()) throw std::runtime_error("'" + name + "' is no chord");
        third = kind->second[0];
        fifth = kind->second[1];
        seventh = kind->second[2];
    }
    // Degrees past 7 go on in the next octave: 9 is degree 2 plus 12, so 14 semitones up. Degrees
    // 2, 4 and 6 are the same distance in every kind of chord. Degree 5 of G in octave 2 gives 7 +
    // 36 + 7 = 50.
    int KeyOf(int degree, int octave) const {
        int above = (degree - 1) / 7 * 12;
        switch ((degree - 1) % 7 + 1) {
            case 1:
                break;
            case 2:
                above += 2;
                break;
            case 3:
                above += third;
                break;
            case 4:
                above += 5;
                break;
            case 5:
                above += fifth;
                break;
            case 6:
                above += 9;
                break;
            default:
                above += seventh;
                break;
        }
        return root + 12 * (octave + 1) + above;
    }
    int root, third, fifth, seventh;
};

struct Part {
    int instrument = 0;
    int octave = 4;
    Bars bars;
};

struct Section {
    Bars chords;
    std::vector<Part> parts;
};

// Expects the line's name first and "|" second. The "|" that ends a line opens no further bar, so
// "chords | C | G |" gives two bars, and the result holds at least one.
Bars ReadBars(const Words& words) {
    if (words.size() < 3 || words[1] != "|") throw std::runtime_error("bars begin with |");
    Bars bars(1);
    for (size_t i = 2; i < words.size(); ++i) {
        if (words[i] != "|") {
            bars.back().push_back(words[i]);
        } else if (i + 1 < words.size()) {
            bars.emplace_back();
        }
    }
    return bars;
}

class Reader {
public:
    Score Read(const std::string& text) {
        std::istringstream lines(text);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            Words words = Split(line.substr(0, line.find("//")));
            if (words.empty()) continue;
            try {
                ReadLine(words);
            } catch (const std::exception& error) {
                throw std::runtime_error(fmt::format("line {}: {}", number, error.what()));
            }
        }
        if (score_.notes.empty()) throw std::runtime_error("the score plays nothing");
        // The score is moved out, so a Reader serves for one text only.
        return std::move(score_);
    }

private:
    void ReadLine(const Words& words) {
        const std::string& first = words[0];
        if (first == "tempo") {
            // Seconds in a bar of four beats: tempo 96 gives 240 / 96 = 2.5. Sections already
            // played keep their old timing.
            bar_ = 4 * 60.0 / Number(words.at(1));
        } else if (first == "swing") {
            swing_ = std::stod(words.at(1));
        } else if (first == "instrument") {
            ReadInstrument(words);
        } else if (first == "section") {
            // A new name makes an empty section. A known one is opened again: its parts are added
            // to, while a new "chords" line replaces the old chords.
            section_ = &sections_[words.at(1)];
        } else if (first == "play") {
            for (size_t i = 1; i < words.size(); ++i) PlaySection(sections_.at(words[i]));
        } else if (first == "chords") {
            section_->chords = ReadBars(words);
        } else {
            ReadPart(words);
        }
    }

    void ReadInstrument(const Words& words) {
        Instrument instrument{.name = words.at(1)};
        // The options start after the program, or one word later for a drum, whose key comes after
        // the word "drum".
        size_t next = 3;
        if (words.at(2) == "drum") {
            instrument.drum = Number(words.at(next++));
        } else {
            instrument.program = Number(words[2]);
        }
        for (; next + 1 < words.size(); next += 2) {
            int value = Number(words[next + 1]);
            if (words[next] == "volume") {
                instrument.volume = value;
            } else if (words[next] == "pan") {
                instrument.pan = value;
            } else if (words[next] == "room") {
                instrument.room = value;
            } else {
                throw std::runtime_error("an instrument has no '" + words[next] + "'");
            }
        }
        score_.instruments.push_back(instrument);
    }

    void ReadPart(const Words& words) {
        size_t colon = words[0].find(':');
        std::string name = words[0].substr(0, colon);
        auto found = std::find_if(score_.instruments.begin(), score_.instruments.end(),
                                  [&](const Instrument& instrument) { return instrument.name == name; });
        if (found == score_.instruments.end() || !section_)
            throw std::runtime_error("there is no instrument '" + name + "', or no section before it");
        // The part keeps the instrument's index, since the list may still grow and move its
        // elements. If two instruments share a name, the first is taken.
        Part part{.instrument = static_cast<int>(found - score_.instruments.begin()),
                  .bars = ReadBars(words)};
        if (colon != std::string::npos) part.octave = Number(words[0].substr(colon + 1));
        section_->parts.push_back(std::move(part));
    }

    // Writes out one part after the other, so the notes are not sorted by time. The clock moves on
    // only after the last part, because all parts start together. The chords decide how many bars
    // there are.
    void PlaySection(const Section& section) {
        for (const Part& part : section.parts) {
            for (size_t bar = 0; bar < section.chords.size(); ++bar) {
                PlayBar(part, part.bars[bar % part.bars.size()], section.chords[bar],
                        score_.seconds + bar_ * static_cast<double>(bar));
            }
        }
        score_.seconds += bar_ * static_cast<double>(section.chords.size());
    }

    void PlayBar(const Part& part, const Words& marks, const Words& chords, double start) {
        std::vector<Note*> held;
        // Notes from heldFrom onwards are the ones that "-" lengthens. It starts at the end of the
        // list, so a "-" that opens a bar doesn't reach back into the bar before.
        size_t first = score_.notes.size(), heldFrom = first;
        for (size_t i = 0; i < marks.size(); ++i) {
            double at = start + bar_ * Swung(static_cast<double>(i) / static_cast<double>(marks.size()));
            double end = start + bar_ * Swung(static_cast<double>(i + 1) / static_cast<double>(marks.size()));
            if (marks[i] == ".") {
                // Leaves nothing to hold, so a "-" after a rest doesn't stretch the note before
                // the rest.
                heldFrom = score_.notes.size();
                continue;
            }
            if (marks[i] == "-") {
                for (size_t n = heldFrom; n < score_.notes.size(); ++n)
                    score_.notes[n].length = end - score_.notes[n].at;
                continue;
            }
            heldFrom = score_.notes.size();
            // The chords of a bar share its marks evenly: with 8 marks over "Dm7 G7", marks 0 to 3
            // fall on Dm7 and 4 to 7 on G7.
            Chord chord(chords[i * chords.size() / marks.size()]);
            AddMark(part, marks[i], chord, at, end - at);
        }
    }

    void AddMark(const Part& part, std::string mark, const Chord& chord, double at, double length) {
        int velocity = 80;
        if (mark.back() == '!') velocity = 104;
        if (mark.back() == '?') velocity = 56;
        // Any velocity but 80 means that a "!" or "?" was found, which must go before the keys are
        // read.
        if (velocity != 80) mark.pop_back();
        // Notes are never equally loud when people play.
        velocity += random_.Range(-5, 6);
        // Small shifts in time loosen the playing; the limit keeps the first note from starting
        // before the piece does.
        at = std::max(at + random_.Range(-0.004f, 0.004f), 0.0);
        std::istringstream keys(mark);
        for (std::string key; std::getline(keys, key, '+');) {
            int drum = score_.instruments[static_cast<size_t>(part.instrument)].drum;
            // A drum plays its own key whatever the mark says. Otherwise a leading digit means a
            // degree of the chord, and anything else is read as a note.
            int number = drum >= 0              ? drum
                         : std::isdigit(key[0]) ? chord.KeyOf(Number(key), part.octave)
                                                : ReadNote(key);
            // The note stops a little before its share ends, which parts it from the next one. A
            // following "-" overwrites this length and runs to the full end of its own mark.
            score_.notes.push_back({at, length * 0.97, part.instrument, number, velocity});
        }
    }

    // Where in the bar a moment falls once the beats swing.
    double Swung(double share) const {
        // Stretches the first half of each beat to the swing's share and squeezes the second. With
        // swing 0.58 the middle of the first beat, 0.125 of the bar, moves to 0.145. Whole beats
        // stay where they are, and so does the end of the bar.
        double beats = share * 4, beat = std::floor(beats), inBeat = beats - beat;
        inBeat = inBeat < 0.5 ? inBeat * 2 * swing_ : swing_ + (inBeat - 0.5) * 2 * (1 - swing_);
        return (beat + inBeat) / 4;
    }

    Score score_;
    std::map<std::string, Section> sections_;
    // Points into the map, whose elements stay in place when others are added. Null until the
    // first "section" line.
    Section* section_ = nullptr;
    // Seconds in a bar, as at tempo 120 until a "tempo" line is read.
    double bar_ = 2;
    double swing_ = 0.5;
    Engine::Random random_{5};
};

}  // namespace

Score ReadScore(const std::string& text) {
    return Reader().Read(text);
}

}  // namespace Sounds
