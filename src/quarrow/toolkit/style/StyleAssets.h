// The typeface and the pictures of the interface, read from the content beside the program.
#pragma once

#include <memory>

#include "engine/assets/ContentFolder.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/SpriteAtlas.h"

namespace Style {

// Its texts show pictures of the atlas where they say <sprite name=..>. Keep the atlas as long as the font.
std::unique_ptr<Engine::Font> LoadFont(const Engine::ContentFolder& content,
                                       const Engine::SpriteAtlas& pictures);
std::unique_ptr<Engine::SpriteAtlas> LoadPictures(const Engine::ContentFolder& content);

}  // namespace Style
