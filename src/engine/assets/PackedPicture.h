// A picture as graphics cards read it: blocks of 4 x 4 pixels in 16 bytes each (ETC2 with alpha, which every
// card with OpenGL ES 3 knows). It takes a quarter of the memory, and nothing has to be unpacked.
#pragma once

#include "engine/assets/Picture.h"

namespace Engine {

struct PackedPicture {
    int width = 0;
    int height = 0;
    // The picture, then each of its smaller copies down to one pixel. Colours aren't multiplied by alpha and
    // run on beyond the outline.
    std::vector<uint8_t> blocks;

    static size_t BytesOfCopy(int width, int height) {
        return static_cast<size_t>((width + 3) / 4) * ((height + 3) / 4) * 16;
    }
    // Of all copies together.
    static size_t BytesOf(int width, int height);
};

// Takes seconds for a large picture: for content tools.
PackedPicture Pack(const Picture& picture);

}  // namespace Engine
