// An MP4 file for tests: square pictures, each of one colour, ten a second.
#pragma once

#include <wels/codec_api.h>

#include <stdexcept>

#include "engine/base/Math.h"

namespace Engine::TestClip {

inline std::string Number(uint64_t number, int size = 4) {
    std::string bytes;
    while (size-- > 0) bytes += static_cast<char>(number >> size * 8);
    return bytes;
}

inline std::string Box(std::string_view type, const std::string& content) {
    return Number(content.size() + 8) + std::string(type) + content;
}

// A unit behind its length, as MP4 has it.
inline std::string Unit(const std::string& bytes, int lengthSize = 4) {
    return Number(bytes.size(), lengthSize) + bytes;
}

struct Shade {
    uint8_t light, u, v;
};
constexpr Shade Red{81, 90, 240}, Green{145, 54, 34}, Blue{41, 240, 110};

struct Encoder {
    int side;
    ISVCEncoder* encoder = nullptr;
    std::string setup[2];  // of the sequence and of its pictures

    explicit Encoder(int side = 64) : side(side) {
        SEncParamBase settings{};
        settings.iPicWidth = settings.iPicHeight = side;
        settings.fMaxFrameRate = 10;
        settings.iTargetBitrate = 500'000;
        if (WelsCreateSVCEncoder(&encoder) != 0) throw std::runtime_error("there is no video encoder");
        int quiet = WELS_LOG_QUIET;
        encoder->SetOption(ENCODER_OPTION_TRACE_LEVEL, &quiet);
        if (encoder->Initialize(&settings) != 0) throw std::runtime_error("the encoder does not start");
    }
    ~Encoder() {
        encoder->Uninitialize();
        WelsDestroySVCEncoder(encoder);
    }

    std::string Encode(Shade shade) {
        const auto count = static_cast<size_t>(side * side);
        std::string pixels(count, static_cast<char>(shade.light));
        pixels += std::string(count / 4, static_cast<char>(shade.u));
        pixels += std::string(count / 4, static_cast<char>(shade.v));
        auto* data = reinterpret_cast<uint8_t*>(pixels.data());
        SSourcePicture picture{.iColorFormat = videoFormatI420,
                               .iStride = {side, side / 2, side / 2},
                               .pData = {data, data + count, data + count * 5 / 4},
                               .iPicWidth = side,
                               .iPicHeight = side};
        SFrameBSInfo info{};
        if (encoder->EncodeFrame(&picture, &info) != 0) throw std::runtime_error("encoding failed");
        std::string units;
        for (int i = 0; i < info.iLayerNum; ++i) {
            const SLayerBSInfo& layer = info.sLayerInfo[i];
            const char* next = reinterpret_cast<const char*>(layer.pBsBuf);
            for (int n = 0; n < layer.iNalCount; next += layer.pNalLengthInByte[n++]) {
                std::string unit(next + 4, static_cast<size_t>(layer.pNalLengthInByte[n] - 4));
                const int kind = unit[0] & 31;
                if (kind == 7 || kind == 8) {
                    setup[kind - 7] = unit;
                } else {
                    units += Unit(unit);
                }
            }
        }
        return units;
    }
};

// Where a picture lies among the bytes of all.
struct PicturePlace {
    size_t start, size;
};

inline std::string FileOf(const Encoder& encoder, const std::string& pictures,
                          const std::vector<PicturePlace>& places) {
    std::string starts, sizes;
    for (PicturePlace place : places) {
        starts += Number(place.start + 8);
        sizes += Number(place.size);
    }
    const auto count = Number(places.size());
    const std::string none = Number(0), one = Number(1);
    const std::string setup =
        Number(0x01'42'c0'1e'ff'e1, 6) + Unit(encoder.setup[0], 2) + Number(1, 1) + Unit(encoder.setup[1], 2);
    const std::string tables =
        Box("stsd", none + one + Box("avc1", std::string(78, '\0') + Box("avcC", setup))) +
        Box("stts", none + one + count + Number(100)) + Box("stsc", none + one + one + one + one) +
        Box("stsz", none + none + count + sizes) + Box("stco", none + count + starts);
    const std::string media = Box("mdhd", none + none + none + Number(1000) + Number(places.size() * 100)) +
                              Box("minf", Box("stbl", tables));
    return Box("mdat", pictures) + Box("moov", Box("trak", Box("mdia", media)));
}

inline std::string Make(std::initializer_list<Shade> shades, int side = 64) {
    Encoder encoder(side);
    std::string pictures;
    std::vector<PicturePlace> places;
    for (Shade shade : shades) {
        const std::string picture = encoder.Encode(shade);
        places.push_back({pictures.size(), picture.size()});
        pictures += picture;
    }
    return FileOf(encoder, pictures, places);
}

}  // namespace Engine::TestClip
