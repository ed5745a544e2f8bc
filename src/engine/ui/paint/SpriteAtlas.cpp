#include "engine/ui/paint/SpriteAtlas.h"

namespace Engine {

SpriteAtlas::SpriteAtlas(Atlas atlas) {
    auto shared = std::make_shared<const Atlas>(std::move(atlas));
    for (const Atlas::Page& page : shared->Pages()) {
        int index = static_cast<int>(pages_.size());
        pages_.push_back(PaintImage::Of(IVec2(page.width, page.height),
                                        [shared, index] { return shared->LoadPage(index); }));
    }
    for (const auto& [name, region] : shared->Regions()) {
        sprites_[name] = {.image = pages_[static_cast<size_t>(region.page)], .texels = region.area};
    }
}

const Sprite* SpriteAtlas::Find(std::string_view name) const {
    auto found = sprites_.find(name);
    return found == sprites_.end() ? nullptr : &found->second;
}

}  // namespace Engine
