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
    // Writes a letter's pixels, row by row. Several are drawn at the same time.
    using Render = std::function<void(uint8_t* pixels)>;

    // The upper left corner of a new place, or {-1, -1} when the image is full.
    IVec2 Place(IVec2 size, Render render);

    IVec2 Size() const override { return {Width, height_}; }
    uint32_t Version() const override { return static_cast<uint32_t>(letters_.size()) + 1; }
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const override;

private:
    static constexpr int Width = 2048;
    static constexpr int MaxHeight = 4096;

    struct Letter {
        IVec2 at;
        IVec2 size;
        Render render;
    };

    int height_ = 512;
    IVec2 shelf_{0, 0};  // where the next letter goes
    int shelfHeight_ = 0;
    std::vector<Letter> letters_;
};

}  // namespace Engine
