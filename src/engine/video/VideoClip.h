// The pictures of a video, one after another as they are shown, and from the beginning again after the last.
// What the decoder can't make out is left out. Decoding takes a while: call Next beside the main thread.
#pragma once

#include <memory>

#include "engine/assets/Picture.h"
#include "engine/video/Mp4File.h"

class ISVCDecoder;

namespace Engine {

struct VideoPicture {
    Picture picture;
    double time = 0;  // in seconds, since the beginning of the first round
};

class VideoClip {
public:
    // A clip is shown in a box, not on the whole screen: larger ones are made smaller.
    static constexpr int LongestSide = 640;

    // Throws VideoError, as Next does when there is nothing to show.
    explicit VideoClip(std::string file);

    VideoPicture Next();

private:
    struct CloseDecoder {
        void operator()(ISVCDecoder* decoder) const;
    };
    void BeginRound();

    Mp4File file_;
    std::unique_ptr<ISVCDecoder, CloseDecoder> decoder_;
    size_t next_ = 0;
    size_t shown_ = 0;  // in this round
    double roundStart_ = 0;
};

}  // namespace Engine
