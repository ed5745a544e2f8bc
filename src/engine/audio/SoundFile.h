// A sound as the content holds it: Ogg Vorbis.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Engine {

struct Sound {
    int channels = 1;
    int rate = 44100;
    std::vector<int16_t> samples;  // channels side by side

    double Seconds() const { return static_cast<double>(samples.size()) / channels / rate; }
};

// Unpacks a sound piece by piece. Throws std::runtime_error for anything else and where a file breaks off.
class SoundReader {
public:
    explicit SoundReader(std::vector<uint8_t> file);
    ~SoundReader();

    double Seconds() const;
    // At most so many seconds, from where the last piece ended; nothing at the sound's end.
    Sound Read(double seconds);
    void Restart();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

Sound DecodeSound(std::vector<uint8_t> file);

}  // namespace Engine
