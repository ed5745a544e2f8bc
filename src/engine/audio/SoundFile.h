// A sound as the content holds it: Ogg Vorbis, unpacked whole.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Engine {

struct Sound {
    int channels = 1;
    int rate = 44100;
    std::vector<int16_t> samples;  // channels side by side

    double Seconds() const { return static_cast<double>(samples.size()) / channels / rate; }
};

// Throws std::runtime_error for anything else and for a file that breaks off.
Sound DecodeSound(std::span<const uint8_t> file);

}  // namespace Engine
