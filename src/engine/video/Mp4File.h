// An MP4 file as a row of H.264 pictures, each with the moment at which it is shown. Sound and everything else
// in the file is passed over. The file may come from anywhere: what points beyond it, or counts more than it
// holds, is a VideoError.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

namespace Engine {

class VideoError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Mp4File {
public:
    explicit Mp4File(std::string bytes);

    // In the order in which they are decoded, which is not the one in which they are shown.
    size_t PictureCount() const { return samples_.size(); }
    // In seconds; the first one shown is at 0.
    double TimeOf(size_t picture) const { return samples_.at(picture).time; }
    double Duration() const { return duration_; }

    // What the decoder has to know before the first picture, and what it makes a picture of: units that each
    // begin with 0 0 0 1.
    const std::string& Setup() const { return setup_; }
    std::string Read(size_t picture) const;

private:
    struct Sample {
        size_t offset = 0;
        size_t size = 0;
        double time = 0;
    };
    void ReadSetup(std::string_view format);
    void ReadSizes(std::string_view tables);
    void ReadPlaces(std::string_view tables);
    void ReadTimes(std::string_view media, std::string_view tables);

    std::string bytes_;
    std::string setup_;
    size_t lengthSize_ = 4;  // how many bytes tell a unit's length
    std::vector<Sample> samples_;
    double duration_ = 0;
};

}  // namespace Engine
