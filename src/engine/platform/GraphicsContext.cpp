#include "engine/platform/GraphicsContext.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace Engine {
namespace {

[[noreturn]] void Fail(const char* what) {
    throw GraphicsError(
        fmt::format("{} ({}). Quarrow needs a graphics driver with OpenGL ES 3.", what, SDL_GetError()));
}

class Context {
public:
    explicit Context(SDL_Window* window) : window_(window), context_(SDL_GL_CreateContext(window)) {
        if (!context_) Fail("No drawing context could be made");
    }
    ~Context() { SDL_GL_DeleteContext(context_); }
    Context(const Context&) = delete;
    Context& operator=(const Context&) = delete;

    SDL_Window* Window() const { return window_; }

private:
    SDL_Window* window_;
    SDL_GLContext context_;
};

class WindowGraphics final : public GraphicsContext {
public:
    explicit WindowGraphics(SDL_Window* window) : context_(window) { SDL_GL_SetSwapInterval(1); }

    IVec2 Size() const override {
        IVec2 size;
        SDL_GL_GetDrawableSize(context_.Window(), &size.x, &size.y);
        return size;
    }
    void SetSize(int, int) override {}
    unsigned Framebuffer() const override { return 0; }
    void Present() override { SDL_GL_SwapWindow(context_.Window()); }

private:
    Context context_;
};

// A context needs a window, if only an unseen one; the picture lies in a framebuffer beside it. SDL's
// "offscreen" driver has both without any window system.
class UnseenWindow {
public:
    UnseenWindow() {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        GraphicsContext::StartVideo();
        window_ = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        if (!window_) Fail("Drawing without a display is not available");
    }
    ~UnseenWindow() { SDL_DestroyWindow(window_); }
    UnseenWindow(const UnseenWindow&) = delete;
    UnseenWindow& operator=(const UnseenWindow&) = delete;

    SDL_Window* Get() const { return window_; }

private:
    SDL_Window* window_;
};

class OffscreenGraphics final : public GraphicsContext {
public:
    OffscreenGraphics(int width, int height) : context_(window_.Get()) {
        glGenFramebuffers(1, &framebuffer_);
        glGenRenderbuffers(1, &color_);
        SetSize(width, height);
    }
    ~OffscreenGraphics() override {
        glDeleteFramebuffers(1, &framebuffer_);
        glDeleteRenderbuffers(1, &color_);
    }

    IVec2 Size() const override { return size_; }
    void SetSize(int width, int height) override {
        if (size_ == IVec2(width, height)) return;
        GLint largest = 0;
        glGetIntegerv(GL_MAX_RENDERBUFFER_SIZE, &largest);
        if (width < 1 || height < 1 || width > largest || height > largest) {
            throw GraphicsError(fmt::format("A picture of {} x {} can't be drawn; each side may be 1 to {}.",
                                            width, height, largest));
        }
        size_ = {width, height};
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
        glBindRenderbuffer(GL_RENDERBUFFER, color_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
            throw GraphicsError(
                fmt::format("The graphics driver refuses a picture of {} x {}.", width, height));
        }
    }
    unsigned Framebuffer() const override { return framebuffer_; }
    void Present() override { glFinish(); }

private:
    UnseenWindow window_;
    Context context_;
    IVec2 size_{0, 0};
    GLuint framebuffer_ = 0, color_ = 0;
};

}  // namespace

std::unique_ptr<GraphicsContext> GraphicsContext::ForWindow(SDL_Window* window) {
    return std::make_unique<WindowGraphics>(window);
}

std::unique_ptr<GraphicsContext> GraphicsContext::Offscreen(int width, int height) {
    return std::make_unique<OffscreenGraphics>(width, height);
}

void GraphicsContext::StartVideo() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) return;
#ifdef __GLIBC__
    // Drivers that draw in software take megabytes for each picture and give them back after it. Where these came
    // from the system each time, its clearing of them would take half of the time.
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    mallopt(M_TRIM_THRESHOLD, 32 << 20);
#endif
    // The screen dims and locks as its owner has set it; a hand that plays keeps it awake by itself.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("The system's video can't be started");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_RED_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, 8);
    // The interface cuts holes into veils with the frame's alpha.
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    // What needs depth is drawn aside, into surfaces of its own.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    if (SDL_GL_LoadLibrary(nullptr) != 0) Fail("No graphics driver could be loaded");
}

void GraphicsContext::Begin(const Color& clear) {
    IVec2 size = Size();
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer());
    glViewport(0, 0, size.x, size.y);
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(clear.r, clear.g, clear.b, clear.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

Picture GraphicsContext::ReadPicture() const {
    IVec2 size = Size();
    Picture picture(size.x, size.y);
    glBindFramebuffer(GL_FRAMEBUFFER, Framebuffer());
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, picture.rgba.data());
    // OpenGL's rows start at the bottom.
    for (int top = 0, bottom = size.y - 1; top < bottom; ++top, --bottom) {
        std::swap_ranges(picture.At(0, top), picture.At(0, top) + static_cast<size_t>(size.x) * 4,
                         picture.At(0, bottom));
    }
    return picture;
}

}  // namespace Engine
