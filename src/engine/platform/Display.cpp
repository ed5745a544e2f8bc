#include "engine/platform/Display.h"

#include <SDL2/SDL.h>

namespace Engine {
namespace {

Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Escape;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        default:
            return Key::None;
    }
}

bool IsInvisible(std::string_view driver) {
    return driver == "offscreen" || driver == "dummy" || driver == "evdev";
}

// Gives fingers small numbers, the lowest free one first.
class Fingers {
public:
    static constexpr int64_t Mouse = -1;

    int Down(int64_t id) {
        int pointer = Find(id);
        if (pointer < 0) pointer = Find(Free);
        if (pointer < 0) {
            ids_.push_back(Free);
            pointer = static_cast<int>(ids_.size()) - 1;
        }
        ids_[pointer] = id;
        return pointer;
    }
    // -1 for one that is not down.
    int Find(int64_t id) const {
        auto it = std::find(ids_.begin(), ids_.end(), id);
        return it == ids_.end() ? -1 : static_cast<int>(it - ids_.begin());
    }
    int Up(int64_t id) {
        int pointer = Find(id);
        if (pointer >= 0) ids_[pointer] = Free;
        return pointer;
    }

private:
    static constexpr int64_t Free = -2;
    std::vector<int64_t> ids_;
};

class WindowDisplay final : public Display {
public:
    WindowDisplay(const std::string& title, IVec2 size, bool mayGrow) {
        // A finger would otherwise press the mouse's button too.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        GraphicsContext::StartVideo();
        // Without a display SDL chooses an invisible driver: an error, unless that driver was asked for.
        if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && IsInvisible(SDL_GetCurrentVideoDriver())) {
            throw GraphicsError("There is no display to open a window on.");
        }
        SDL_Rect room{0, 0, size.x, size.y};
        SDL_GetDisplayUsableBounds(0, &room);
        const float share = mayGrow ? 0.85f : 0.95f;
        float scale = std::min(room.w * share / size.x, room.h * share / size.y);
        if (!mayGrow) scale = std::min(scale, 1.0f);
        window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                   static_cast<int>(size.x * scale), static_cast<int>(size.y * scale),
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!window_) throw GraphicsError(fmt::format("No window could be opened ({}).", SDL_GetError()));
        SDL_StopTextInput();
    }
    ~WindowDisplay() override { SDL_DestroyWindow(window_); }

    IVec2 Size() const override {
        IVec2 size;
        SDL_GL_GetDrawableSize(window_, &size.x, &size.y);
        return size;
    }
    Rect SafeArea() const override { return {{0, 0}, Size()}; }
    void SetTextInput(bool on) override { on ? SDL_StartTextInput() : SDL_StopTextInput(); }
    void CopyToClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
    void SetIcon(Picture picture) override {
        SDL_Surface* icon =
            SDL_CreateRGBSurfaceWithFormatFrom(picture.rgba.data(), picture.width, picture.height, 32,
                                               picture.width * 4, SDL_PIXELFORMAT_RGBA32);
        SDL_SetWindowIcon(window_, icon);
        SDL_FreeSurface(icon);
    }
    void Hide() override { SDL_HideWindow(window_); }
    std::unique_ptr<GraphicsContext> MakeGraphics() override { return GraphicsContext::ForWindow(window_); }

    void Poll(std::vector<InputEvent>& events) override {
        SDL_Event event;
        while (SDL_PollEvent(&event)) Translate(event, events);
    }

private:
    using Kind = InputEvent::Kind;

    void Translate(const SDL_Event& event, std::vector<InputEvent>& events) {
        switch (event.type) {
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT)
                    Press(Fingers::Mouse, MousePoint(event.button), events);
                break;
            case SDL_MOUSEMOTION:
                Move(Fingers::Mouse, MousePoint(event.motion), events);
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    Lift(Fingers::Mouse, MousePoint(event.button), events);
                break;
            case SDL_FINGERDOWN:
                Press(event.tfinger.fingerId, FingerPoint(event.tfinger), events);
                break;
            case SDL_FINGERMOTION:
                Move(event.tfinger.fingerId, FingerPoint(event.tfinger), events);
                break;
            case SDL_FINGERUP:
                Lift(event.tfinger.fingerId, FingerPoint(event.tfinger), events);
                break;
            case SDL_TEXTINPUT:
                events.push_back({.kind = Kind::Text, .text = event.text.text});
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                if (Key key = KeyOf(event.key.keysym.sym); key != Key::None) {
                    events.push_back(
                        {.kind = event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp, .key = key});
                }
                break;
            case SDL_APP_WILLENTERBACKGROUND:  // phones tell both this and that the focus is lost
                SetAway(true, events);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                SetAway(false, events);
                break;
            case SDL_WINDOWEVENT:
                TranslateWindow(event.window, events);
                break;
            case SDL_QUIT:
                events.push_back({.kind = Kind::Pause});
                events.push_back({.kind = Kind::Quit});
                break;
            default:
                break;
        }
    }

    void TranslateWindow(const SDL_WindowEvent& event, std::vector<InputEvent>& events) {
        switch (event.event) {
            case SDL_WINDOWEVENT_FOCUS_LOST:
            case SDL_WINDOWEVENT_MINIMIZED:  // some desktops leave the focus to a hidden window
                SetAway(true, events);
                break;
            case SDL_WINDOWEVENT_RESTORED:
                if (!(SDL_GetWindowFlags(window_) & SDL_WINDOW_INPUT_FOCUS)) break;
                [[fallthrough]];
            case SDL_WINDOWEVENT_FOCUS_GAINED:
                SetAway(false, events);
                break;
            case SDL_WINDOWEVENT_EXPOSED:
            case SDL_WINDOWEVENT_SIZE_CHANGED:
                events.push_back({.kind = Kind::Uncovered});
                break;
            default:
                break;
        }
    }

    void SetAway(bool isAway, std::vector<InputEvent>& events) {
        if (std::exchange(isAway_, isAway) == isAway) return;
        events.push_back({.kind = isAway ? Kind::FocusLost : Kind::Resume});
        events.push_back({.kind = isAway ? Kind::Pause : Kind::FocusGained});
    }

    void Press(int64_t id, Vec2 point, std::vector<InputEvent>& events) {
        SetAway(false, events);  // some desktops tell only after the click that has brought the window back
        events.push_back({.kind = Kind::PointerDown, .pointer = fingers_.Down(id), .position = point});
    }
    void Move(int64_t id, Vec2 point, std::vector<InputEvent>& events) {
        if (int pointer = fingers_.Find(id); pointer >= 0) {
            events.push_back({.kind = Kind::PointerMove, .pointer = pointer, .position = point});
        }
    }
    void Lift(int64_t id, Vec2 point, std::vector<InputEvent>& events) {
        if (int pointer = fingers_.Up(id); pointer >= 0) {
            events.push_back({.kind = Kind::PointerUp, .pointer = pointer, .position = point});
        }
    }

    template <class MouseEvent>
    Vec2 MousePoint(const MouseEvent& event) const {
        IVec2 units;
        SDL_GetWindowSize(window_, &units.x, &units.y);
        return ScreenPoint({(event.x + 0.5f) / units.x, (event.y + 0.5f) / units.y});
    }
    Vec2 FingerPoint(const SDL_TouchFingerEvent& event) const { return ScreenPoint({event.x, event.y}); }
    // From shares of the window, y down.
    Vec2 ScreenPoint(Vec2 share) const {
        IVec2 size = Size();
        return {share.x * size.x, (1.0f - share.y) * size.y};
    }

    SDL_Window* window_ = nullptr;
    bool isAway_ = false;
    Fingers fingers_;
};

}  // namespace

void NullDisplay::Poll(std::vector<InputEvent>& events) {
    events.insert(events.end(), std::make_move_iterator(events_.begin()),
                  std::make_move_iterator(events_.end()));
    events_.clear();
}

std::unique_ptr<Display> OpenWindow(const std::string& title, IVec2 size, bool mayGrow) {
    return std::make_unique<WindowDisplay>(title, size, mayGrow);
}

}  // namespace Engine
