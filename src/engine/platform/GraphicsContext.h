// The drawing context: OpenGL ES 3, in a window or without any display.
//
// Making one takes about a tenth of a second, so a run without a display makes it at its first picture. Both
// kinds draw a frame into the same place: Begin() binds it, ReadPicture() copies it, Present() shows it.
// The context belongs to the thread that made it.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"

struct SDL_Window;

namespace Engine {

// No driver, or one that is too old. The text is one line for the player.
class GraphicsError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class GraphicsContext {
public:
    // Draws into a window, which must have been made for OpenGL and outlive the context.
    static std::unique_ptr<GraphicsContext> ForWindow(SDL_Window* window);
    // Draws into memory; needs neither display nor window system.
    static std::unique_ptr<GraphicsContext> Offscreen(int width, int height);
    // Starts the system's video and its graphics driver; call before SDL_CreateWindow. Both stay up until the
    // program ends, since drivers take badly to being unloaded.
    static void StartVideo();

    virtual ~GraphicsContext() = default;

    // Pixels of the picture that a frame fills.
    virtual IVec2 Size() const = 0;
    // Changes the size of an offscreen picture; a window keeps its own.
    virtual void SetSize(int width, int height) = 0;
    // The framebuffer that holds the frame; a pass that drew elsewhere binds it again.
    virtual unsigned Framebuffer() const = 0;
    // Shows the finished frame; without a window, waits until it is finished.
    virtual void Present() = 0;

    // Binds the frame with its whole viewport and clears it.
    void Begin(const Color& clear);
    // The frame as drawn so far. In a window, call it before Present().
    Picture ReadPicture() const;
};

}  // namespace Engine
