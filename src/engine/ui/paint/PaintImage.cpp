#include "engine/ui/paint/PaintImage.h"

#include "engine/render/GlTexture.h"

namespace Engine {
namespace {

class LoadedImage final : public PaintImage {
public:
    LoadedImage(IVec2 size, std::function<GlTexture()> make) : size_(size), make_(std::move(make)) {}

    IVec2 Size() const override { return size_; }
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture>, uint32_t) const override {
        return std::make_unique<GlTexture>(make_());
    }

private:
    IVec2 size_;
    std::function<GlTexture()> make_;
};

class BorrowedImage final : public PaintImage {
public:
    explicit BorrowedImage(const GlTexture& texture) : texture_(texture) {}

    IVec2 Size() const override { return texture_.Size(); }
    std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t) const override {
        return texture;
    }
    const GlTexture* Borrowed() const override { return &texture_; }

private:
    const GlTexture& texture_;
};

}  // namespace

std::shared_ptr<PaintImage> PaintImage::Of(IVec2 size, std::function<PackedPicture()> load) {
    return std::make_shared<LoadedImage>(size, [load = std::move(load)] { return GlTexture(load()); });
}

std::shared_ptr<PaintImage> PaintImage::Of(Picture picture) {
    MultiplyByAlpha(picture);
    IVec2 size(picture.width, picture.height);
    return std::make_shared<LoadedImage>(size, [picture = std::move(picture)] {
        return GlTexture::Of(picture, GlFormat::Rgba, {.mipmaps = true});
    });
}

std::shared_ptr<PaintImage> PaintImage::Of(const GlTexture& texture) {
    return std::make_shared<BorrowedImage>(texture);
}

Sprite Sprite::Whole(std::shared_ptr<const PaintImage> image) {
    Vec2 size(image->Size());
    return {.image = std::move(image), .texels = {{0, 0}, size}};
}

}  // namespace Engine
