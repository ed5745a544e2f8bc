#include "engine/platform/Display.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

namespace Engine {
namespace {

using Kind = InputEvent::Kind;

class WindowInput : public testing::Test {
protected:
    WindowInput() {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        display = OpenWindow("test", {200, 400});
        display->Poll(events);
        events.clear();
    }
    void Finger(uint32_t type, int64_t id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }
    void Mouse(uint32_t type, uint8_t button, int x, int y) {
        SDL_Event event{};
        event.type = type;
        event.button.button = button;
        event.button.x = x;
        event.button.y = y;
        SDL_PushEvent(&event);
    }
    void Window(uint8_t what) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = what;
        SDL_PushEvent(&event);
    }
    void Tell(uint32_t what) {
        SDL_Event event{.type = what};
        SDL_PushEvent(&event);
    }
    std::vector<Kind> Kinds() {
        Told();
        std::vector<Kind> kinds;
        for (const InputEvent& event : events) kinds.push_back(event.kind);
        return kinds;
    }
    std::string Told() {
        events.clear();
        display->Poll(events);
        std::string text;
        for (const InputEvent& event : events) {
            text += fmt::format("{}:{} ", static_cast<int>(event.kind), event.pointer);
        }
        return text;
    }

    std::unique_ptr<Display> display;
    std::vector<InputEvent> events;
};

TEST_F(WindowInput, TheScreenMayGoToSleep) {
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
}

TEST_F(WindowInput, FingersKeepTheirNumbersAndFreeThemWhenLifted) {
    Finger(SDL_FINGERDOWN, 71, 0.5f, 0.25f);
    Finger(SDL_FINGERDOWN, 99, 0, 0);
    Finger(SDL_FINGERUP, 71, 0, 0);
    Finger(SDL_FINGERMOTION, 99, 0, 1);
    Finger(SDL_FINGERDOWN, 5, 0, 0);
    Finger(SDL_FINGERMOTION, 71, 0, 0);  // no longer down
    EXPECT_EQ(Told(), "0:0 0:1 2:0 1:1 0:0 ");
    EXPECT_EQ(events[0].position, Vec2(100, 300));
    EXPECT_EQ(events[3].position, Vec2(0, 0));
}

TEST_F(WindowInput, OnlyTheMousesLeftButtonIsAFinger) {
    Mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT, 1, 1);
    Mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT, 1, 1);
    Mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 0, 0);
    Mouse(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT, 199, 399);
    EXPECT_EQ(Told(), "0:0 2:0 ");
    EXPECT_EQ(events[0].position, Vec2(0.5f, 399.5f));
}

TEST_F(WindowInput, ClosingTheWindowPausesFirst) {
    Tell(SDL_QUIT);
    EXPECT_EQ(Kinds(), (std::vector{Kind::Pause, Kind::Quit}));
}

TEST_F(WindowInput, APlayerInAnotherWindowIsAway) {
    Window(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(Kinds(), std::vector<Kind>());
    Window(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(Kinds(), (std::vector{Kind::FocusLost, Kind::Pause}));
    // The click that brings the window back may come before the focus.
    Mouse(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT, 0, 0);
    Window(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(Kinds(), (std::vector{Kind::Resume, Kind::FocusGained, Kind::PointerDown}));
    // A phone tells it in several ways.
    Tell(SDL_APP_WILLENTERBACKGROUND);
    Window(SDL_WINDOWEVENT_MINIMIZED);
    Window(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(Kinds(), (std::vector{Kind::FocusLost, Kind::Pause}));
    Tell(SDL_APP_DIDENTERFOREGROUND);
    Window(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(Kinds(), (std::vector{Kind::Resume, Kind::FocusGained}));
}

TEST(Display, WithoutADisplayOpeningAWindowFails) {
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (getenv("DISPLAY") || getenv("WAYLAND_DISPLAY") || getenv("SDL_VIDEODRIVER"))
        GTEST_SKIP() << "there is one";
    EXPECT_THROW(OpenWindow("test", {200, 400}), GraphicsError);
}

}  // namespace
}  // namespace Engine
