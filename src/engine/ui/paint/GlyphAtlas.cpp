#include "engine/ui/paint/GlyphAtlas.h"

#include <future>
#include <map>

#include "engine/render/GlTexture.h"

namespace Engine {

IVec2 GlyphAtlas::Place(IVec2 size, const void* face, Render render) {
    if (shelf_.x + size.x > Width) {
        shelf_ = {0, shelf_.y + shelfHeight_};
        shelfHeight_ = 0;
    }
    while (shelf_.y + size.y > height_ && height_ < MaxHeight) height_ *= 2;
    if (size.x > Width || shelf_.y + size.y > height_) return {-1, -1};

    IVec2 at = shelf_;
    shelf_.x += size.x;
    shelfHeight_ = std::max(shelfHeight_, size.y);
    waiting_.push_back({at, face, std::move(render)});
    ++version_;
    return at;
}

std::unique_ptr<GlTexture> GlyphAtlas::Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const {
    pixels_.resize(static_cast<size_t>(Width) * height_);
    int firstRow = height_;
    std::map<const void*, std::vector<const Waiting*>> faces;
    for (const Waiting& letter : waiting_) {
        faces[letter.face].push_back(&letter);
        firstRow = std::min(firstRow, letter.at.y);
    }
    // The first picture needs hundreds at once, later ones a few.
    const auto way = waiting_.size() > 50 ? std::launch::async : std::launch::deferred;
    std::vector<std::future<void>> drawings;
    for (const auto& [face, letters] : faces) {
        drawings.push_back(std::async(way, [this, &letters] {
            for (const Waiting* letter : letters)
                letter->render(&pixels_[static_cast<size_t>(letter->at.y) * Width + letter->at.x], Width);
        }));
    }
    for (std::future<void>& drawing : drawings) drawing.get();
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
