// A texture that is drawn into, with smooth edges if asked. OpenGL starts with the lowest row, a picture with
// its highest: to show such a texture as a picture, draw into it upside down.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/render/GlTexture.h"

namespace Engine {

class GlSurface {
public:
    struct Options {
        GlFormat format = GlFormat::Rgba;
        bool smooth = false;  // four samples a pixel
        bool depth = false;
    };

    GlSurface(IVec2 size, Options options);

    // Binds it with its whole viewport and clears it.
    void Begin(const Color& clear) const;
    // After the last draw: mixes the samples, forgets the depth. The texture is ready then.
    void End() const;
    // Fills another framebuffer with it, stretched to that one's size, and leaves that one bound.
    void CopyTo(unsigned framebuffer, IVec2 size) const;

    // What all surfaces share, cut to what they need now. Often one comes in the frame in which the last one
    // goes, such as a level's after the load screen's: who keeps these from each frame to the next spares it to
    // make them anew.
    using Buffers = std::vector<std::shared_ptr<const void>>;
    static Buffers BuffersInUse();

    const GlTexture& Texture() const { return texture_; }
    IVec2 Size() const { return texture_.Size(); }

private:
    GlTexture texture_;
    GlObject<GlKind::Framebuffer> result_;
    Options options_;
    std::optional<GlObject<GlKind::Framebuffer>> samples_;
    std::shared_ptr<const GlObject<GlKind::Renderbuffer>> color_, depth_;
};

}  // namespace Engine
