// Hands a score to the synthesiser as a MIDI file and takes the sound that comes back.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>

#include "sounds/Score.h"

namespace Sounds {
namespace {

constexpr int TicksPerSecond = 960;

// By their moment; at the same one, what stands first below comes first.
enum class Order { Program, Control, NoteOff, NoteOn };
using MidiEvents = std::multimap<std::pair<int, Order>, std::string>;

std::string Bytes(std::initializer_list<int> values) {
    std::string bytes;
    for (int value : values) bytes += static_cast<char>(value);
    return bytes;
}

std::string BigEndian(size_t value, int size) {
    std::string bytes;
    for (int i = size - 1; i >= 0; --i) bytes += static_cast<char>(value >> (8 * i) & 0xFF);
    return bytes;
}

std::string Variable(int value) {
    std::string bytes(1, static_cast<char>(value & 0x7F));
    while (value >>= 7) bytes.insert(bytes.begin(), static_cast<char>((value & 0x7F) | 0x80));
    return bytes;
}

// The piece `rounds` times in a row.
std::string MakeMidi(const Score& score, int rounds) {
    MidiEvents events;
    std::vector<int> channels;
    int next = 0;
    for (const Instrument& instrument : score.instruments) {
        int channel = instrument.drum >= 0 ? 9 : next++;
        if (next == 9) ++next;
        if (next > 16) throw std::runtime_error("a score has room for 15 instruments and the drums");
        channels.push_back(channel);
        events.insert(
            {{0, Order::Program}, Bytes({0xC0 | channel, instrument.drum >= 0 ? 0 : instrument.program})});
        events.insert({{0, Order::Control},
                       Bytes({0xB0 | channel, 7, instrument.drum >= 0 ? 110 : instrument.volume})});
        events.insert({{0, Order::Control},
                       Bytes({0xB0 | channel, 10, 64 + (instrument.drum >= 0 ? 0 : instrument.pan)})});
        events.insert({{0, Order::Control}, Bytes({0xB0 | channel, 91, instrument.room})});
    }
    for (int round = 0; round < rounds; ++round) {
        for (const Note& note : score.notes) {
            const Instrument& instrument = score.instruments[static_cast<size_t>(note.instrument)];
            int channel = channels[static_cast<size_t>(note.instrument)];
            // All drums share a channel, so each is as loud as it is struck.
            int velocity = instrument.drum >= 0 ? note.velocity * instrument.volume / 110 : note.velocity;
            double at = note.at + round * score.seconds;
            int begin = static_cast<int>(at * TicksPerSecond),
                end = static_cast<int>((at + note.length) * TicksPerSecond);
            events.insert(
                {{begin, Order::NoteOn}, Bytes({0x90 | channel, note.key, std::clamp(velocity, 1, 127)})});
            events.insert({{end, Order::NoteOff}, Bytes({0x80 | channel, note.key, 0})});
        }
    }

    // A quarter of a second is a beat, so that ticks are parts of a second.
    std::string track = Bytes({0, 0xFF, 0x51, 3}) + BigEndian(250000, 3);
    int tick = 0;
    for (const auto& [moment, bytes] : events) {
        track += Variable(moment.first - tick) + bytes;
        tick = moment.first;
    }
    // The synthesiser plays on to the track's end, also through silence.
    track += Variable(std::max(static_cast<int>((score.seconds * rounds + 1) * TicksPerSecond) - tick, 0)) +
             Bytes({0xFF, 0x2F, 0});
    return "MThd" + BigEndian(6, 4) + BigEndian(0, 2) + BigEndian(1, 2) + BigEndian(TicksPerSecond / 4, 2) +
           "MTrk" + BigEndian(track.size(), 4) + track;
}

void RunSynthesiser(const std::string& soundFont, const std::string& midi, const std::string& raw) {
    pid_t child = fork();
    if (child == 0) {
        std::string rate = std::to_string(Rate);
        if (!std::freopen("/dev/null", "w", stdout)) _exit(126);
        execlp("fluidsynth", "fluidsynth", "-niq", "-g", "0.5", "-C", "no", "-r", rate.c_str(), "-T", "raw",
               "-O", "s16", "-F", raw.c_str(), soundFont.c_str(), midi.c_str(), nullptr);
        _exit(127);
    }
    int status = 0;
    if (child < 0 || waitpid(child, &status, 0) < 0 || status != 0) {
        throw std::runtime_error(
            "fluidsynth does not play; are the packages fluidsynth and fluidr3mono-gm-soundfont installed?");
    }
}

}  // namespace

Wave Play(const Score& score, const std::string& soundFont, const std::string& workFolder) {
    std::string midi = workFolder + "/score.mid", raw = workFolder + "/score.raw";
    // The second round begins with what the first one left ringing, as it does when the game repeats the
    // piece.
    std::ofstream(midi, std::ios::binary) << MakeMidi(score, 2);
    RunSynthesiser(soundFont, midi, raw);
    std::ifstream file(raw, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(file), {});
    std::filesystem::remove(midi);
    std::filesystem::remove(raw);

    auto sample = [&](size_t index) {
        auto low = static_cast<uint8_t>(bytes[index * 2]), high = static_cast<uint8_t>(bytes[index * 2 + 1]);
        return static_cast<float>(static_cast<int16_t>(low | high << 8)) / 32768;
    };
    size_t frames = static_cast<size_t>(std::llround(score.seconds * Rate));
    if (bytes.size() < frames * 2 * 4) throw std::runtime_error("fluidsynth stopped before the end");
    Wave wave(2, frames);
    for (size_t i = 0; i < wave.samples.size(); ++i) wave.samples[i] = sample(wave.samples.size() + i);
    // The last moment turns into the one before the beginning: no seam.
    size_t seam = Rate / 50 * 2;
    for (size_t i = 0; i < seam; ++i) {
        float share = static_cast<float>(i / 2 * 2) / static_cast<float>(seam);
        float& last = wave.samples[wave.samples.size() - seam + i];
        last += (sample(wave.samples.size() - seam + i) - last) * share;
    }
    return wave;
}

}  // namespace Sounds
