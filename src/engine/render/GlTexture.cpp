#include "engine/render/GlTexture.h"

#include <GLES3/gl3.h>

namespace Engine {
namespace {

struct PixelFormat {
    GLenum stored;
    GLenum format;
    GLenum type;
};

PixelFormat FormatOf(GlFormat format) {
    switch (format) {
        case GlFormat::Rgba:
            return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
        case GlFormat::Gray:
            return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
    }
    return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
}

// Makes and writes textures aside, so that no draw loses the one that it bound.
void BindAside(GLenum target, GLuint texture) {
    glActiveTexture(GL_TEXTURE15);
    glBindTexture(target, texture);
}

int LevelsOf(IVec2 size) {
    int levels = 1;
    for (int side = std::max(size.x, size.y); side > 1; side /= 2) ++levels;
    return levels;
}

}  // namespace

GlTexture::GlTexture(IVec2 size, GlFormat format, GlSampling sampling, int layers)
    : size_(size), format_(format), array_(layers > 0) {
    GLenum target = array_ ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D;
    GLenum stored = FormatOf(format).stored;
    int levels = sampling.mipmaps ? LevelsOf(size) : 1;
    BindAside(target, texture_.Name());
    if (array_) {
        glTexStorage3D(target, levels, stored, size.x, size.y, layers);
    } else {
        glTexStorage2D(target, levels, stored, size.x, size.y);
    }
    GLint near = sampling.nearest ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(target, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(target, GL_TEXTURE_MIN_FILTER, sampling.mipmaps ? GL_LINEAR_MIPMAP_NEAREST : near);
    GLint wrap = sampling.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(target, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(target, GL_TEXTURE_WRAP_T, wrap);
}

GlTexture GlTexture::Of(const Picture& picture, GlFormat format, GlSampling sampling) {
    GlTexture texture(IVec2(picture.width, picture.height), format, sampling);
    texture.WriteLayer(0, picture);
    if (sampling.mipmaps) texture.MakeMipmaps();
    return texture;
}

void GlTexture::Write(IVec2 at, IVec2 size, const uint8_t* pixels, int layer) {
    auto [stored, format, type] = FormatOf(format_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (array_) {
        BindAside(GL_TEXTURE_2D_ARRAY, texture_.Name());
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, at.x, at.y, layer, size.x, size.y, 1, format, type, pixels);
    } else {
        BindAside(GL_TEXTURE_2D, texture_.Name());
        glTexSubImage2D(GL_TEXTURE_2D, 0, at.x, at.y, size.x, size.y, format, type, pixels);
    }
}

void GlTexture::MakeMipmaps() {
    GLenum target = array_ ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D;
    BindAside(target, texture_.Name());
    glGenerateMipmap(target);
}

void GlTexture::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(array_ ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D, texture_.Name());
}

}  // namespace Engine
