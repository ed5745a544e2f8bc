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
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    Told();
    // This window never has the focus: the pause must be an interruption of its own all the same.
    ASSERT_EQ(events.size(), 3u);
    EXPECT_EQ(events[0].kind, Kind::FocusGained);
    EXPECT_EQ(events[1].kind, Kind::Pause);
    EXPECT_EQ(events[2].kind, Kind::Quit);
}

TEST(Display, WithoutADisplayOpeningAWindowFails) {
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (getenv("DISPLAY") || getenv("WAYLAND_DISPLAY") || getenv("SDL_VIDEODRIVER"))
        GTEST_SKIP() << "there is one";
    EXPECT_THROW(OpenWindow("test", {200, 400}), GraphicsError);
}

}  // namespace
}  // namespace Engine
