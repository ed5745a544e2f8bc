#include "engine/ui/paint/GlyphAtlas.h"

#include "engine/base/ForEach.h"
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
    letters_.push_back({at, size, std::move(render)});
    return at;
}

std::unique_ptr<GlTexture> GlyphAtlas::Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const {
    // A version is one more than the letters that it has.
    const std::span lacking = std::span(letters_).subspan(texture ? version - 1 : 0);
    std::vector<std::vector<uint8_t>> pixels(lacking.size());
    ForEach(lacking.size(), [&](size_t i) {
        pixels[i].resize(static_cast<size_t>(lacking[i].size.x) * lacking[i].size.y);
        lacking[i].render(pixels[i].data());
    });

    if (!texture || texture->Size() != Size()) {
        auto larger = std::make_unique<GlTexture>(Size(), GlFormat::Gray);
        // In strips, so that a phone needn't find memory for all of it.
        constexpr int Strip = 64;
        const std::vector<uint8_t> nothing(Width * Strip);
        for (int y = 0; y < height_; y += Strip) larger->Write({0, y}, {Width, Strip}, nothing.data());
        if (texture) larger->Write(*texture);
        texture = std::move(larger);
    }
    for (size_t i = 0; i < lacking.size(); ++i)
        texture->Write(lacking[i].at, lacking[i].size, pixels[i].data());
    return texture;
}

}  // namespace Engine
