#include "engine/ui/paint/GlyphAtlas.h"

#include "engine/render/GlTexture.h"

namespace Engine {

IVec2 GlyphAtlas::Place(IVec2 size, Render render) {
    if (shelf_.x + size.x > Width) {
        shelf_ = {0, shelf_.y + shelfHeight_};
        shelfHeight_ = 0;
    }
    while (shelf_.y + size.y > height_ && height_ < MaxHeight) height_ *= 2;
    if (size.x > Width || shelf_.y + size.y > height_) return {-1, -1};

    IVec2 at = shelf_;
    shelf_.x += size.x;
    shelfHeight_ = std::max(shelfHeight_, size.y);
    waiting_.push_back({at, std::move(render)});
    ++version_;
    return at;
}

std::unique_ptr<GlTexture> GlyphAtlas::Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const {
    pixels_.resize(static_cast<size_t>(Width) * height_);
    int firstRow = height_;
    for (const Waiting& letter : waiting_) {
        letter.render(&pixels_[static_cast<size_t>(letter.at.y) * Width + letter.at.x], Width);
        firstRow = std::min(firstRow, letter.at.y);
    }
    waiting_.clear();

    // A texture that another device's drawing has left behind gets everything.
    if (!texture || texture->Size() != Size() || version != uploaded_) firstRow = 0;
    if (!texture || texture->Size() != Size()) texture = std::make_unique<GlTexture>(Size(), GlFormat::Gray);
    int rows = shelf_.y + shelfHeight_ - firstRow;
    if (rows > 0)
        texture->Write({0, firstRow}, {Width, rows}, &pixels_[static_cast<size_t>(firstRow) * Width]);
    uploaded_ = version_;
    return texture;
}

}  // namespace Engine
