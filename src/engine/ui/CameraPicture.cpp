/*
 * Renders second views into surfaces that the interface borrows as textures. The list holds
 * pictures weakly, so their holders alone decide how long they live. A surface is made on the
 * first draw, made anew after a size change, and made again if it was dropped.
 */
#include "engine/ui/CameraPicture.h"

namespace Engine {

void CameraPicture::Draw(WorldRenderer& renderer) {
    if (!surface_ || surface_->Size() != size_) {
        surface_.emplace(size_, GlSurface::Options{.smooth = true, .depth = true});
    }
    renderer.Draw(world, view, *surface_);
}

std::unique_ptr<GlTexture> CameraPicture::Upload(std::unique_ptr<GlTexture> texture, uint32_t) const {
    if (texture) return texture;
    // One texel of four zero bytes, fully transparent; a texture handed in is returned as it is,
    // so this is made once.
    texture = std::make_unique<GlTexture>(IVec2(1), GlFormat::Rgba);
    const uint32_t nothing = 0;
    texture->Write({0, 0}, {1, 1}, reinterpret_cast<const uint8_t*>(&nothing));
    return texture;
}

std::shared_ptr<CameraPicture> CameraPictures::Add() {
    auto picture = std::make_shared<CameraPicture>();
    std::erase_if(pictures_, [](const auto& old) { return old.expired(); });
    pictures_.push_back(picture);
    return picture;
}

void CameraPictures::Draw(WorldRenderer& renderer) {
    for (const auto& known : pictures_) {
        auto picture = known.lock();
        if (picture && picture->IsOn()) picture->Draw(renderer);
    }
}

void CameraPictures::ForgetDrawn() {
    for (const auto& known : pictures_) {
        if (auto picture = known.lock()) picture->surface_.reset();
    }
}

}  // namespace Engine
