#include "engine/render/GlSurface.h"

#include <GLES3/gl3.h>
// needs the one above
#include <GLES2/gl2ext.h>
#include <SDL.h>

#include <map>

#include "engine/platform/GraphicsContext.h"

namespace Engine {
namespace {

using Renderbuffer = GlObject<GlKind::Renderbuffer>;

// Phones mix the samples of a pixel while they draw it, and need no memory for them.
struct Mixing {
    PFNGLFRAMEBUFFERTEXTURE2DMULTISAMPLEEXTPROC attach = nullptr;
    PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC store = glRenderbufferStorageMultisample;

    static const Mixing& Get() {
        static const Mixing known;
        return known;
    }

private:
    Mixing() {
        if (!SDL_GL_ExtensionSupported("GL_EXT_multisampled_render_to_texture")) return;
        attach =
            reinterpret_cast<decltype(attach)>(SDL_GL_GetProcAddress("glFramebufferTexture2DMultisampleEXT"));
        store =
            reinterpret_cast<decltype(store)>(SDL_GL_GetProcAddress("glRenderbufferStorageMultisampleEXT"));
    }
};

// Samples and depth mean nothing between two pictures, so all surfaces share one buffer of a kind, as large as
// the largest of them.
struct SharedBuffer {
    GLenum format;
    int samples;
    Renderbuffer buffer;
    std::vector<IVec2> users{};  // their sizes
    IVec2 size{0};

    void Fit() {
        IVec2 needed(0);
        for (const IVec2& user : users) needed = glm::max(needed, user);
        if (needed == size) return;
        size = needed;
        // It stays the same buffer, or each surface would have to attach it anew.
        glBindRenderbuffer(GL_RENDERBUFFER, buffer.Name());
        Mixing::Get().store(GL_RENDERBUFFER, samples, format, size.x, size.y);
        buffer.SetBytes(static_cast<size_t>(size.x) * size.y * std::max(samples, 1) *
                        (format == GL_R8 ? 1 : 4));
    }
};

std::map<std::pair<GLenum, int>, std::weak_ptr<SharedBuffer>> sharedBuffers;

// Counts on `size` pixels of it for as long as it is kept.
std::shared_ptr<const Renderbuffer> Share(GLenum format, int samples, IVec2 size) {
    std::weak_ptr<SharedBuffer>& place = sharedBuffers[{format, samples}];
    std::shared_ptr<SharedBuffer> shared = place.lock();
    if (!shared) place = shared = std::make_shared<SharedBuffer>(format, samples);
    shared->users.push_back(size);
    if (glm::any(glm::greaterThan(size, shared->size))) shared->Fit();
    return {&shared->buffer, [shared, size](const Renderbuffer*) {
                shared->users.erase(std::ranges::find(shared->users, size));
            }};
}

}  // namespace

GlSurface::GlSurface(IVec2 size, Options options) : texture_(size, options.format), options_(options) {
    glBindFramebuffer(GL_FRAMEBUFFER, result_.Name());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_.Name(), 0);
    int samples = 0;
    if (options.smooth) {
        samples = 4;
        samples_.emplace();
        glBindFramebuffer(GL_FRAMEBUFFER, samples_->Name());
        if (const auto attach = Mixing::Get().attach) {
            attach(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_.Name(), 0, samples);
        } else {
            color_ = Share(options.format == GlFormat::Gray ? GL_R8 : GL_RGBA8, samples, size);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_->Name());
        }
    }
    if (options.depth) {
        depth_ = Share(GL_DEPTH_COMPONENT24, samples, size);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_->Name());
    }
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw GraphicsError(
            fmt::format("The graphics driver refuses to draw into {} x {} pixels.", size.x, size.y));
    }
}

GlSurface::Buffers GlSurface::BuffersInUse() {
    Buffers inUse;
    for (const auto& [kind, place] : sharedBuffers) {
        const std::shared_ptr<SharedBuffer> shared = place.lock();
        if (!shared || shared->users.empty()) continue;
        shared->Fit();
        inUse.push_back(shared);
    }
    return inUse;
}

void GlSurface::Begin(const Color& clear) const {
    glBindFramebuffer(GL_FRAMEBUFFER, samples_ ? samples_->Name() : result_.Name());
    glViewport(0, 0, Size().x, Size().y);
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(clear.r, clear.g, clear.b, clear.a);
    glClear(GL_COLOR_BUFFER_BIT | (options_.depth ? GL_DEPTH_BUFFER_BIT : 0));
}

void GlSurface::End() const {
    if (options_.depth) {
        const GLenum depth = GL_DEPTH_ATTACHMENT;
        glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &depth);
    }
    if (!color_) return;
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, result_.Name());
    glBlitFramebuffer(0, 0, Size().x, Size().y, 0, 0, Size().x, Size().y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    const GLenum color = GL_COLOR_ATTACHMENT0;
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &color);
}

void GlSurface::CopyTo(unsigned framebuffer, IVec2 size) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, result_.Name());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
    glBlitFramebuffer(0, 0, Size().x, Size().y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT,
                      size == Size() ? GL_NEAREST : GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, size.x, size.y);
}

}  // namespace Engine
