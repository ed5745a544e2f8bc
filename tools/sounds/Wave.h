// Sound as numbers from -1 to 1, and what every sound goes through before it is stored.
#pragma once

#include <string>
#include <vector>

namespace Sounds {

constexpr int Rate = 44100;

struct Wave {
    explicit Wave(int channels = 1, size_t frames = 0)
        : channels(channels), samples(frames * static_cast<size_t>(channels)) {}

    int channels;
    std::vector<float> samples;  // channels side by side

    size_t Frames() const { return samples.size() / static_cast<size_t>(channels); }
    float Peak() const;
    // Of the loudest stretch of that length, as the root of the mean square: how loud a short sound is felt
    // to be.
    float Loudness(double seconds) const;
    void Scale(float factor);
};

// A small bright room around a sound of one channel: its share of the whole, 0 to 1. The sound grows by the
// echo.
void AddRoom(Wave& wave, float share);
// Brings the sound to the loudness that all have, leaves no peak above the top, and ends it without a click.
void Finish(Wave& wave, float loudness, double stretch);
// Ogg Vorbis; `quality` 0 to 1. Throws std::runtime_error when the file can't be written.
void WriteSound(const Wave& wave, float quality, const std::string& path);

}  // namespace Sounds
