// A second camera's view as a picture of the interface: models in a world of their own, over or under what
// else the screen shows. It is drawn before the interface, and only while it is switched on.
//
//     std::shared_ptr<CameraPicture> picture = cameras.Add();     // gone with its last holder
//     picture->SetSize(pixels);
//     image.SetSprite(Sprite::Whole(picture));
//     picture->SetOn(true);
#pragma once

#include "engine/render/WorldRenderer.h"
#include "engine/ui/paint/PaintImage.h"

namespace Engine {

class CameraPicture final : public PaintImage {
public:
    RenderWorld world;
    RenderView view;

    bool IsOn() const { return isOn_; }
    void SetOn(bool isOn) { isOn_ = isOn; }
    // In which it is drawn; stretched to the image that shows it.
    void SetSize(IVec2 pixels) { size_ = pixels; }
    void Draw(WorldRenderer& renderer);

    IVec2 Size() const override { return size_; }
    const GlTexture* Borrowed() const override { return surface_ ? &surface_->Texture() : nullptr; }
    // Stands in while nothing was drawn yet.
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const override;

private:
    friend class CameraPictures;
    IVec2 size_{1, 1};
    bool isOn_ = false;
    std::optional<GlSurface> surface_;
};

// All of them, for whoever draws the frames.
class CameraPictures {
public:
    std::shared_ptr<CameraPicture> Add();
    void Draw(WorldRenderer& renderer);
    // Before the graphics context ends.
    void ForgetDrawn();

private:
    std::vector<std::weak_ptr<CameraPicture>> pictures_;
};

}  // namespace Engine
