#include "engine/ui/CameraPicture.h"

namespace Engine {

std::unique_ptr<GlTexture> CameraPicture::Upload(std::unique_ptr<GlTexture> texture, uint32_t) const {
    if (texture) return texture;
    texture = std::make_unique<GlTexture>(IVec2(1), GlFormat::Rgba);
    const uint32_t nothing = 0;
    texture->Write({0, 0}, {1, 1}, reinterpret_cast<const uint8_t*>(&nothing));
    return texture;
}

}  // namespace Engine
