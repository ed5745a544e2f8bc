// Pictures on the graphics card, and surfaces that can be drawn into.
#pragma once

#include <span>

#include "engine/assets/PackedPicture.h"
#include "engine/base/Math.h"
#include "engine/render/GlObject.h"

namespace Engine {

enum class GlFormat : uint8_t {
    Rgba,     // as it is
    Gray,     // one channel, read as red: glyphs, masks, distances
    Numbers,  // four floats a pixel, for a shader that fetches single ones
};

struct GlSampling {
    bool mipmaps = false;
    bool repeat = false;
    bool nearest = false;
};

class GlTexture {
public:
    // Empty, to be written piece by piece or drawn into.
    GlTexture(IVec2 size, GlFormat format, GlSampling sampling = {});
    static GlTexture Of(const Picture& picture, GlFormat format, GlSampling sampling = {});
    // Always with mipmaps; can't be written afterwards.
    explicit GlTexture(const PackedPicture& picture);

    // Writes a rectangle of rows from the top; `pixels` has 4 bytes a pixel, or 1 when the format is Gray.
    // Leaves mipmaps as they are.
    void Write(IVec2 at, IVec2 size, const uint8_t* pixels) { WriteLevel(0, at, size, pixels); }
    // Writes the whole texture with its mipmaps.
    void WritePicture(const Picture& picture);
    // Writes what another of the same format shows into the upper left corner.
    void Write(const GlTexture& other);

    void Bind(int unit) const;
    IVec2 Size() const { return size_; }
    // Whether its colours still have to be multiplied by alpha.
    bool IsStraight() const { return isStraight_; }
    unsigned Name() const { return texture_.Name(); }

private:
    GlTexture(IVec2 size, GlFormat format, GlSampling sampling, unsigned stored);
    void WriteLevel(int level, IVec2 at, IVec2 size, const uint8_t* pixels);

    GlObject<GlKind::Texture> texture_;
    IVec2 size_;
    GlFormat format_;
    int levels_;
    bool isStraight_ = false;
};

}  // namespace Engine
