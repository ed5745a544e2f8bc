// Pixels that shapes are filled with. They reach the graphics card when they are first drawn, so that a run
// without a display reads no picture file and still knows every size.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/assets/PackedPicture.h"
#include "engine/base/Math.h"

namespace Engine {

class GlTexture;

class PaintImage {
public:
    // A colour picture of a known size. `load` runs at the first drawing on each device.
    static std::shared_ptr<PaintImage> Of(IVec2 size, std::function<PackedPicture()> load);
    static std::shared_ptr<PaintImage> Of(Picture picture);
    // Something that is drawn into elsewhere, such as a second camera's view. The texture must outlive the
    // image.
    static std::shared_ptr<PaintImage> Of(const GlTexture& texture);

    virtual ~PaintImage() = default;

    virtual IVec2 Size() const = 0;
    // Rises when pixels have changed.
    virtual uint32_t Version() const { return 1; }
    // Makes the texture or, when `texture` is a version of it that the device already has, brings it up to
    // date.
    virtual std::unique_ptr<GlTexture> Upload(std::unique_ptr<GlTexture> texture, uint32_t version) const = 0;
    // A texture that lives elsewhere; Upload is then never called.
    virtual const GlTexture* Borrowed() const { return nullptr; }
};

// A named piece of an image.
struct Sprite {
    std::shared_ptr<const PaintImage> image;
    Rect texels;  // from the image's upper left corner
    // Where the picture is cut for stretching: texels from the left, top, right and bottom edge.
    Vec4 border{0};
    // Its natural size; 0 takes that of its texels.
    Vec2 size{0};

    Vec2 Size() const { return size.x > 0 ? size : texels.size; }
    static Sprite Whole(std::shared_ptr<const PaintImage> image);
};

}  // namespace Engine
