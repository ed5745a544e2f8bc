// A picture in memory: rows from the top, eight bits each of red, green, blue and straight alpha.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

namespace Engine {

struct Picture {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> rgba;

    Picture() = default;
    Picture(int width, int height)
        : width(width), height(height), rgba(static_cast<size_t>(width) * height * 4) {}
    uint8_t* At(int x, int y) { return rgba.data() + (static_cast<size_t>(y) * width + x) * 4; }
    const uint8_t* At(int x, int y) const { return rgba.data() + (static_cast<size_t>(y) * width + x) * 4; }
};

// Before a picture with clear parts is filtered or made smaller: their colours would bleed into its edges.
void MultiplyByAlpha(Picture& picture);

class PictureError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads PNG or WebP, told apart by content. Throws PictureError for anything broken or larger than 8192 a
// side.
Picture DecodePicture(std::span<const uint8_t> file, const std::string& name);
std::vector<uint8_t> EncodePng(const Picture& picture);
// Quality 0 to 100; 100 keeps every pixel as it is.
std::vector<uint8_t> EncodeWebp(const Picture& picture, float quality);

}  // namespace Engine
