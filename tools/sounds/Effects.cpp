#include "sounds/Effects.h"

#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include "engine/base/Random.h"
#include "engine/json/Json.h"

namespace Sounds {
namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

// What a struck or blown thing rings with: how high, how loud, and how long beside its lowest tone.
struct Partial {
    float ratio, level, length;
};

const std::vector<Partial>& PartialsOf(Timbre timbre) {
    static const std::vector<Partial> drop = {{1, 1, 1}, {2, 0.12f, 0.5f}};
    static const std::vector<Partial> marimba = {{1, 1, 1}, {3.93f, 0.28f, 0.3f}, {9.24f, 0.1f, 0.12f}};
    static const std::vector<Partial> kalimba = {
        {1, 1, 1}, {2, 0.14f, 0.6f}, {5.42f, 0.22f, 0.14f}, {8.1f, 0.06f, 0.08f}};
    static const std::vector<Partial> glass = {
        {1, 1, 1}, {2.32f, 0.32f, 0.6f}, {4.25f, 0.18f, 0.4f}, {6.63f, 0.08f, 0.25f}};
    static const std::vector<Partial> bell = {
        {1, 1, 1}, {1.004f, 0.4f, 0.9f}, {2.756f, 0.42f, 0.55f}, {5.404f, 0.2f, 0.3f}};
    static const std::vector<Partial> pluck = {
        {1, 1, 1},           {2, 0.6f, 0.7f},      {3, 0.35f, 0.5f},
        {4.01f, 0.2f, 0.4f}, {5.02f, 0.12f, 0.3f}, {6.04f, 0.08f, 0.2f}};
    static const std::vector<Partial> horn = {{1, 1, 1},        {2, 0.7f, 0.95f}, {3, 0.5f, 0.9f},
                                              {4, 0.3f, 0.85f}, {5, 0.2f, 0.8f},  {6, 0.12f, 0.7f},
                                              {7, 0.07f, 0.6f}};
    switch (timbre) {
        case Timbre::Marimba:
            return marimba;
        case Timbre::Kalimba:
            return kalimba;
        case Timbre::Glass:
            return glass;
        case Timbre::Bell:
            return bell;
        case Timbre::Pluck:
            return pluck;
        case Timbre::Horn:
            return horn;
        default:
            return drop;
    }
}

float Envelope(const Voice& voice, float time, float length) {
    float rise = voice.attack <= 0 ? 1 : std::min(time / voice.attack, 1.0f);
    float falling = std::max(time - voice.attack - voice.hold, 0.0f);
    // A thousandth is left after the length; the last bit goes to nothing.
    float fall =
        std::exp(-6.9f * falling / length) * std::clamp((length - falling) / (0.15f * length), 0.0f, 1.0f);
    return rise * rise * (3 - 2 * rise) * fall;
}

// The frequency on its way, in time.
float FrequencyAt(const Voice& voice, float from, float to, float time) {
    float way = voice.slide <= 0 ? 1 : std::min(time / voice.slide, 1.0f);
    float wobble = voice.wobble == 0 ? 1 : std::exp2(voice.wobble / 12 * std::sin(Turn * 6 * time));
    return from * std::pow(to / from, way) * wobble;
}

void AddTone(Wave& wave, const Voice& voice, float at, float from, float to) {
    const auto& partials = PartialsOf(voice.timbre);
    size_t start = static_cast<size_t>(at * Rate);
    size_t count = static_cast<size_t>((voice.attack + voice.hold + voice.fade) * Rate);
    if (wave.samples.size() < start + count) wave.samples.resize(start + count);
    double phase = 0;
    for (size_t i = 0; i < count; ++i) {
        float time = static_cast<float>(i) / Rate;
        float frequency = FrequencyAt(voice, from, to, time);
        phase += frequency / Rate;
        float sum = 0;
        for (const Partial& partial : partials) {
            if (frequency * partial.ratio > 16000) continue;
            float angle = Turn * static_cast<float>(std::fmod(phase * partial.ratio, 1.0));
            sum += std::sin(angle) * partial.level * Envelope(voice, time, voice.fade * partial.length);
        }
        wave.samples[start + i] += sum * voice.level;
    }
}

void AddNoise(Wave& wave, const Voice& voice, float at, float from, float to, Engine::Random& random) {
    size_t start = static_cast<size_t>(at * Rate);
    size_t count = static_cast<size_t>((voice.attack + voice.hold + voice.fade) * Rate);
    if (wave.samples.size() < start + count) wave.samples.resize(start + count);
    float low = 0, band = 0;
    for (size_t i = 0; i < count; ++i) {
        float time = static_cast<float>(i) / Rate;
        float f = 2 * std::sin(Turn / 2 * std::min(FrequencyAt(voice, from, to, time), 7000.0f) / Rate);
        low += f * band;
        float high = random.Range(-1.0f, 1.0f) - low - voice.width * band;
        band += f * high;
        wave.samples[start + i] += band * voice.width * 2 * voice.level * Envelope(voice, time, voice.fade);
    }
}

float Hertz(float note) {
    return 440 * std::exp2((note - 69) / 12);
}

void AddVoice(Wave& wave, const Voice& voice, float semitones, Engine::Random& random) {
    std::vector<float> frequencies;
    std::istringstream notes(voice.notes);
    for (std::string note; notes >> note;) frequencies.push_back(Hertz(static_cast<float>(ReadNote(note))));
    if (frequencies.empty()) frequencies.push_back(voice.from);
    float bend = voice.to > 0 ? voice.to / voice.from : 1;
    float at = voice.at;
    for (int i = 0; i < voice.count; ++i) {
        for (float frequency : frequencies) {
            float from = frequency * std::exp2((semitones + voice.climb * static_cast<float>(i)) / 12);
            if (voice.timbre == Timbre::Noise) {
                AddNoise(wave, voice, at, from, from * bend, random);
            } else {
                AddTone(wave, voice, at, from, from * bend);
            }
            at += voice.step;
        }
    }
}

}  // namespace

int ReadNote(std::string_view text) {
    static constexpr int Steps[] = {9, 11, 0, 2, 4, 5, 7};  // of a to g above c
    auto fail = [&] { return std::runtime_error("'" + std::string(text) + "' is no note"); };
    if (text.size() < 2 || text[0] < 'a' || text[0] > 'g') throw fail();
    int note = Steps[text[0] - 'a'];
    size_t at = 1;
    if (text[at] == '#') ++note, ++at;
    if (text[at] == 'b') --note, ++at;
    if (at + 1 != text.size() || text[at] < '0' || text[at] > '9') throw fail();
    return note + 12 * (text[at] - '0' + 1);
}

Effects ReadEffects(const std::string& json) {
    return Engine::FromJson<Effects>(json);
}

Wave Render(const Effect& effect, float semitones) {
    Wave wave;
    Engine::Random random(7);
    for (const Voice& voice : effect.voices) AddVoice(wave, voice, semitones, random);
    AddRoom(wave, effect.room);
    Finish(wave, 0.25f, 0.08);
    return wave;
}

}  // namespace Sounds
