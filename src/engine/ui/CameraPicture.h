// A second camera's view as a picture of the interface: models in a world of their own that fly over the
// screen. Show it in an Image that fills the screen, and switch it on only while there is something to see.
#pragma once

#include "engine/render/WorldRenderer.h"
#include "engine/ui/paint/PaintImage.h"

namespace Engine {

// Made as a shared pointer: `image.SetSprite(Sprite::Whole(picture.shared_from_this()))`.
class CameraPicture final : public PaintImage, public std::enable_shared_from_this<CameraPicture> {
public:
    RenderWorld world;
    RenderView view{.shadows = false};

    bool IsOn() const { return isOn_; }
    void SetOn(bool isOn) { isOn_ = isOn; }
    // In which it is drawn; stretched to the image that shows it.
    void SetSize(IVec2 pixels) { size_ = pixels; }
    // For whoever draws the frames, before the interface: where it was drawn. Null once that has gone.
    void SetTexture(const GlTexture* texture) { texture_ = texture; }

    IVec2 Size() const override { return size_; }
    const GlTexture* Borrowed() const override { return texture_; }
    // Stands in while nothing was drawn yet.
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const override;

private:
    IVec2 size_{1, 1};
    bool isOn_ = false;
    const GlTexture* texture_ = nullptr;
};

}  // namespace Engine
