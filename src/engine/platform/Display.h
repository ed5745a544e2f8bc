// The screen and the fingers on it: a real window, or a null display with the same functions.
//
// The frame loop polls it once a frame and hands the events on to input. Points are pixels from the lower
// left corner, y up, like every screen coordinate of the game. The null display has the size that it is
// given, and its events are what a test or the driving mode pushes; its drawing context is made when a
// picture is asked for.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/platform/GraphicsContext.h"

namespace Engine {

enum class Key : uint8_t { None, Enter, Escape, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End };

struct InputEvent {
    enum class Kind : uint8_t {
        PointerDown,
        PointerMove,
        PointerUp,
        Text,  // typed characters, as UTF-8
        KeyDown,
        KeyUp,
        FocusLost,
        FocusGained,
        Pause,  // the application goes to the background; also told before Quit
        Resume,
        Uncovered,  // the window has lost its picture, or its size has changed
        Quit,
    };
    Kind kind;
    int pointer = 0;  // 0 for the first finger or the mouse; a number is free again after PointerUp
    Vec2 position{0, 0};
    Key key = Key::None;
    std::string text = {};
};

class Display {
public:
    virtual ~Display() = default;

    // In pixels.
    virtual IVec2 Size() const = 0;
    // The part of the screen that no notch, bar or round corner covers.
    virtual Rect SafeArea() const = 0;
    // Appends what happened since the last call, in order.
    virtual void Poll(std::vector<InputEvent>& events) = 0;
    // While on, typing arrives as Text; a phone shows its keyboard.
    virtual void SetTextInput(bool on) = 0;
    virtual void CopyToClipboard(const std::string& text) = 0;
    // What the desktop shows for the window.
    virtual void SetIcon(Picture) {}
    // For what is still to be done when the player has left.
    virtual void Hide() {}
    // Frames a second that the game wants; the frame loop keeps to it.
    void SetFrameRate(int framesPerSecond) { frameRate_ = framesPerSecond; }
    int FrameRate() const { return frameRate_; }
    // Once, when the first frame is to be drawn. Throws GraphicsError without a driver.
    virtual std::unique_ptr<GraphicsContext> MakeGraphics() = 0;

private:
    int frameRate_ = 60;
};

class NullDisplay final : public Display {
public:
    explicit NullDisplay(IVec2 size) : size_(size) {}

    void Push(InputEvent event) { events_.push_back(std::move(event)); }
    void SetSize(IVec2 size) { size_ = size; }

    IVec2 Size() const override { return size_; }
    Rect SafeArea() const override { return {{0, 0}, size_}; }
    void Poll(std::vector<InputEvent>& events) override;
    void SetTextInput(bool) override {}
    void CopyToClipboard(const std::string& text) override { clipboard_ = text; }
    const std::string& Clipboard() const { return clipboard_; }
    std::unique_ptr<GraphicsContext> MakeGraphics() override {
        return GraphicsContext::Offscreen(size_.x, size_.y);
    }

private:
    IVec2 size_;
    std::vector<InputEvent> events_;
    std::string clipboard_;
};

// Opens a window, smaller where the screen is too small. One that may grow is as large as the screen comfortably
// allows. A player who turns to another window has left the application, as on a phone. Throws GraphicsError without
// a display.
std::unique_ptr<Display> OpenWindow(const std::string& title, IVec2 size, bool mayGrow = false);

}  // namespace Engine
