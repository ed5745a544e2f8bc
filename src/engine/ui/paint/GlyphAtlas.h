// The image that holds each letter's distances. A letter gets its place when it is first painted and its
// pixels when the image is next drawn, so measuring and painting cost no rendering without a display.
#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/ui/paint/PaintImage.h"

namespace Engine {

class GlyphAtlas final : public PaintImage {
public:
    // Writes a letter's rows into `pixels`, whose rows are `stride` bytes long.
    using Render = std::function<void(uint8_t* pixels, int stride)>;

    // The upper left corner of a new place, or {-1, -1} when the image is full. Letters of one `face` are
    // drawn one after the other, those of others at the same time.
    IVec2 Place(IVec2 size, const void* face, Render render);

    IVec2 Size() const override { return {Width, height_}; }
    uint32_t Version() const override { return version_; }
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const override;

private:
    static constexpr int Width = 2048;
    static constexpr int MaxHeight = 4096;

    struct Waiting {
        IVec2 at;
        const void* face;
        Render render;
    };

    int height_ = 512;
    uint32_t version_ = 1;
    IVec2 shelf_{0, 0};  // where the next letter goes
    int shelfHeight_ = 0;
    mutable std::vector<uint8_t> pixels_;
    mutable std::vector<Waiting> waiting_;
    mutable uint32_t uploaded_ = 0;  // the version that a device got last
};

}  // namespace Engine
