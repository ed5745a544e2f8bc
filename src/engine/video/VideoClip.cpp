#include "engine/video/VideoClip.h"

#include <wels/codec_api.h>

namespace Engine {
namespace {

// How red, green and blue follow from the two colour differences; large videos have other ones than small.
struct Colors {
    float redOfV, greenOfU, greenOfV, blueOfU;
};
constexpr Colors Small{1.596f, -0.392f, -0.813f, 2.017f}, Large{1.793f, -0.213f, -0.533f, 2.112f};

uint8_t ToByte(float value) {
    return static_cast<uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f));
}

// Brightness has a value for each pixel, the colour differences have one for each four.
Picture ToPicture(const uint8_t* const planes[3], const SSysMEMBuffer& frame) {
    const int longest = std::max(frame.iWidth, frame.iHeight);
    const int step = (longest + VideoClip::LongestSide - 1) / VideoClip::LongestSide;
    const Colors& colors = longest >= 1280 ? Large : Small;
    Picture picture(std::max(frame.iWidth / step, 1), std::max(frame.iHeight / step, 1));
    uint8_t* pixel = picture.rgba.data();
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x, pixel += 4) {
            const uint8_t* light = planes[0] + y * step * frame.iStride[0] + x * step;
            int sum = 0;
            for (int row = 0; row < step; ++row, light += frame.iStride[0]) {
                for (int column = 0; column < step; ++column) sum += light[column];
            }
            const int middle = (y * step + step / 2) / 2 * frame.iStride[1] + (x * step + step / 2) / 2;
            const float bright = 1.164f * (static_cast<float>(sum) / static_cast<float>(step * step) - 16);
            const float u = static_cast<float>(planes[1][middle] - 128);
            const float v = static_cast<float>(planes[2][middle] - 128);
            pixel[0] = ToByte(bright + colors.redOfV * v);
            pixel[1] = ToByte(bright + colors.greenOfU * u + colors.greenOfV * v);
            pixel[2] = ToByte(bright + colors.blueOfU * u);
            pixel[3] = 255;
        }
    }
    return picture;
}

}  // namespace

void VideoClip::CloseDecoder::operator()(ISVCDecoder* decoder) const {
    decoder->Uninitialize();
    WelsDestroyDecoder(decoder);
}

VideoClip::VideoClip(std::string file) : file_(std::move(file)) {}

void VideoClip::BeginRound() {
    ISVCDecoder* decoder = nullptr;
    if (WelsCreateDecoder(&decoder) != 0) throw VideoError("the video decoder does not start");
    decoder_.reset(decoder);
    int quiet = WELS_LOG_QUIET;
    decoder->SetOption(DECODER_OPTION_TRACE_LEVEL, &quiet);
    SDecodingParam settings{};
    settings.sVideoProperty.eVideoBsType = VIDEO_BITSTREAM_AVC;
    if (decoder->Initialize(&settings) != 0) throw VideoError("the video decoder does not start");
    uint8_t* planes[3]{};
    SBufferInfo info{};
    decoder->DecodeFrameNoDelay(reinterpret_cast<const uint8_t*>(file_.Setup().data()),
                                static_cast<int>(file_.Setup().size()), planes, &info);
}

VideoPicture VideoClip::Next() {
    for (;;) {
        uint8_t* planes[3]{};
        SBufferInfo info{};
        int waiting = 0;  // decoded, but shown after a later one
        if (next_ < file_.PictureCount()) {
            if (next_ == 0) BeginRound();
            const std::string units = file_.Read(next_);
            info.uiInBsTimeStamp = next_++;
            decoder_->DecodeFrameNoDelay(reinterpret_cast<const uint8_t*>(units.data()),
                                         static_cast<int>(units.size()), planes, &info);
        } else if (decoder_->GetOption(DECODER_OPTION_NUM_OF_FRAMES_REMAINING_IN_BUFFER, &waiting) == 0 &&
                   waiting > 0) {
            decoder_->FlushFrame(planes, &info);
        } else {
            if (shown_ == 0) throw VideoError("the video is of a kind that can't be decoded");
            roundStart_ += file_.Duration();
            next_ = shown_ = 0;
        }
        if (info.iBufferStatus != 1) continue;
        ++shown_;
        return {ToPicture(planes, info.UsrData.sSystemBuffer),
                roundStart_ + file_.TimeOf(info.uiOutYuvTimeStamp)};
    }
}

}  // namespace Engine
