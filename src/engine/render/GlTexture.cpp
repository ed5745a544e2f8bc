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
        case GlFormat::Numbers:
            return {GL_RGBA32F, GL_RGBA, GL_FLOAT};
    }
    return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
}

size_t BytesOfAPixel(GLenum stored) {
    switch (stored) {
        case GL_R8:
        case GL_COMPRESSED_RGBA8_ETC2_EAC:
            return 1;
        case GL_RGBA32F:
            return 16;
        default:
            return 4;
    }
}

// Makes and writes textures aside, so that no draw loses the one that it bound.
void BindAside(GLuint texture) {
    glActiveTexture(GL_TEXTURE15);
    glBindTexture(GL_TEXTURE_2D, texture);
}

int LevelsOf(IVec2 size) {
    int levels = 1;
    for (int side = std::max(size.x, size.y); side > 1; side /= 2) ++levels;
    return levels;
}

// Half as wide and high, each pixel the mean of four.
Picture Halved(const Picture& picture) {
    Picture half(std::max(picture.width / 2, 1), std::max(picture.height / 2, 1));
    const int right = picture.width > 1 ? 4 : 0;
    const int below = picture.height > 1 ? picture.width * 4 : 0;
    for (int y = 0; y < half.height; ++y) {
        const uint8_t* from = picture.At(0, y * 2);
        uint8_t* to = half.At(0, y);
        for (int x = 0; x < half.width; ++x, from += 8, to += 4) {
            for (int c = 0; c < 4; ++c) {
                to[c] = static_cast<uint8_t>(
                    (from[c] + from[c + right] + from[c + below] + from[c + below + right] + 2) / 4);
            }
        }
    }
    return half;
}

}  // namespace

GlTexture::GlTexture(IVec2 size, GlFormat format, GlSampling sampling)
    : GlTexture(size, format, sampling, FormatOf(format).stored) {}

GlTexture::GlTexture(IVec2 size, GlFormat format, GlSampling sampling, unsigned stored)
    : size_(size), format_(format), levels_(sampling.mipmaps ? LevelsOf(size) : 1) {
    BindAside(texture_.Name());
    glTexStorage2D(GL_TEXTURE_2D, levels_, stored, size.x, size.y);
    const size_t bytes = static_cast<size_t>(size.x) * size.y * BytesOfAPixel(stored);
    texture_.SetBytes(sampling.mipmaps ? bytes * 4 / 3 : bytes);
    GLint near = sampling.nearest ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sampling.mipmaps ? GL_LINEAR_MIPMAP_NEAREST : near);
    GLint wrap = sampling.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

GlTexture GlTexture::Of(const Picture& picture, GlFormat format, GlSampling sampling) {
    GlTexture texture(IVec2(picture.width, picture.height), format, sampling);
    texture.WritePicture(picture);
    return texture;
}

GlTexture::GlTexture(const PackedPicture& picture)
    : GlTexture({picture.width, picture.height}, GlFormat::Rgba, {.mipmaps = true},
                GL_COMPRESSED_RGBA8_ETC2_EAC) {
    isStraight_ = true;
    const uint8_t* blocks = picture.blocks.data();
    IVec2 size = size_;
    for (int level = 0; level < levels_; ++level, size = glm::max(size / 2, 1)) {
        const size_t bytes = PackedPicture::BytesOfCopy(size.x, size.y);
        glCompressedTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, size.x, size.y, GL_COMPRESSED_RGBA8_ETC2_EAC,
                                  static_cast<GLsizei>(bytes), blocks);
        blocks += bytes;
    }
}

void GlTexture::WritePicture(const Picture& picture) {
    Write({0, 0}, size_, picture.rgba.data());
    Picture smaller;
    for (int level = 1; level < levels_; ++level) {
        smaller = Halved(level == 1 ? picture : smaller);
        WriteLevel(level, {0, 0}, {smaller.width, smaller.height}, smaller.rgba.data());
    }
}

void GlTexture::Write(const GlTexture& other) {
    const GlObject<GlKind::Framebuffer> source;
    GLint before = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source.Name());
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, other.Name(), 0);
    BindAside(texture_.Name());
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, other.Size().x, other.Size().y);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(before));
}

void GlTexture::WriteLevel(int level, IVec2 at, IVec2 size, const uint8_t* pixels) {
    auto [stored, format, type] = FormatOf(format_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    BindAside(texture_.Name());
    glTexSubImage2D(GL_TEXTURE_2D, level, at.x, at.y, size.x, size.y, format, type, pixels);
}

void GlTexture::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + unit);
    glBindTexture(GL_TEXTURE_2D, texture_.Name());
}

}  // namespace Engine
