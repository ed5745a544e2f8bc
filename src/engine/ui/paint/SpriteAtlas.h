// The pictures of an atlas as sprites, by name. Pages are read when they are first drawn.
#pragma once

#include <map>
#include <string>

#include "engine/assets/Atlas.h"
#include "engine/ui/paint/PaintImage.h"

namespace Engine {

class SpriteAtlas {
public:
    explicit SpriteAtlas(Atlas atlas);

    // Null where there is none. Sprites stay where they are as long as the atlas lives.
    const Sprite* Find(std::string_view name) const;
    const std::vector<std::shared_ptr<const PaintImage>>& Pages() const { return pages_; }

private:
    std::vector<std::shared_ptr<const PaintImage>> pages_;
    std::map<std::string, Sprite, std::less<>> sprites_;
};

}  // namespace Engine
