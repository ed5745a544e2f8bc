// A small interface for tests and benchmarks: a world with one canvas on a screen of 1080 x 1920, a finger,
// and time that moves by hand.
#pragma once

#include "engine/assets/ContentFolder.h"
#include "engine/platform/Display.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/PaintDevice.h"

namespace Engine {

class TestScreen {
public:
    // With one weight and no pictures, unless it is given another font.
    explicit TestScreen(const Font& shownFont = PlainFont()) : font(shownFont) { canvas.Add<Canvas>(ui); }

    void Frame(float seconds = 1 / 60.0f) {
        clock.BeginFrame(seconds);
        input.Process(std::exchange(events, {}));
        world.StartNew();
        tasks.Tick();
        world.Update();
        world.LateUpdate();
        ui.Layout();
        tasks.EndFrame();
        world.EndFrame();
    }

    void Press(Vec2 at, int finger = 0) { Send(InputEvent::Kind::PointerDown, at, finger); }
    void Move(Vec2 to, int finger = 0) { Send(InputEvent::Kind::PointerMove, to, finger); }
    void Release(Vec2 at, int finger = 0) { Send(InputEvent::Kind::PointerUp, at, finger); }
    void Tap(Vec2 at) {
        Press(at);
        Release(at);
    }
    void Tap(const SceneObject& object) { Tap(object.Rectangle().WorldRect().Center()); }
    void Type(std::string text) {
        events.push_back({.kind = InputEvent::Kind::Text, .text = std::move(text)});
        Frame();
    }
    void Type(Key key) {
        events.push_back({.kind = InputEvent::Kind::KeyDown, .key = key});
        Frame();
    }

    // Draws the interface over white.
    Picture Draw() {
        auto size = IVec2(ui.Screen());
        auto graphics = GraphicsContext::Offscreen(size.x, size.y);
        graphics->Begin(Color{});
        PaintDevice().Draw(ui.Compose());
        return graphics->ReadPicture();
    }

    FrameClock clock;
    TaskLoop tasks{clock};
    World world{clock};
    const Font& font;
    UiSystem ui{world, font};
    UiInput input{ui};
    SceneObject& canvas = world.AddRoot("Screen").AddRectChild("Canvas");
    std::vector<InputEvent> events;

private:
    static const Font& PlainFont() {
        static const Font Loaded(
            {{"Fredoka", 700, ContentFolder::BesideProgram().ReadBytes("fonts/700-latin.woff")}});
        return Loaded;
    }
    void Send(InputEvent::Kind kind, Vec2 at, int finger) {
        events.push_back({.kind = kind, .pointer = finger, .position = at});
        Frame();
    }
};

}  // namespace Engine
