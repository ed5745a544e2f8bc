// Plays the game from outside: one command a line in, one line of JSON out. The clock stands still between
// commands, so the same commands with the same seed give the same answers. `./run --help` lists the commands.
#pragma once

#include <functional>
#include <iosfwd>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"

namespace Engine {
class JsonWriter;
class Scope;
class SceneObject;
}  // namespace Engine
namespace Infrastructure {
enum class PopupState : uint8_t;
}

namespace App {

class Application;

class Driver {
public:
    explicit Driver(Application& application);
    ~Driver();

    // Until "quit" or the input's end, which close the game as a window's close button does.
    void Run(std::istream& commands, std::ostream& answers);
    // The answer to one command, without its line break; empty once the game has been left.
    std::string Answer(const std::string& command);

private:
    using Words = std::vector<std::string>;
    using Command = void (Driver::*)(const Words& words, Engine::JsonWriter& answer);
    static const std::map<std::string_view, Command, std::less<>> Commands;
    static const std::map<std::string_view, bool (Driver::*)(const std::string&) const, std::less<>>
        Conditions;

    void Frames(const Words& words, Engine::JsonWriter& answer);
    void Until(const Words& words, Engine::JsonWriter& answer);
    void Tap(const Words& words, Engine::JsonWriter& answer);
    void Drag(const Words& words, Engine::JsonWriter& answer);
    void Stick(const Words& words, Engine::JsonWriter& answer);
    void Play(const Words& words, Engine::JsonWriter& answer);
    // Goes on with another level, through the menu once that is open.
    void Level(const Words& words, Engine::JsonWriter& answer);
    void SuperSpeed(const Words& words, Engine::JsonWriter& answer);
    void Tree(const Words& words, Engine::JsonWriter& answer);
    void State(const Words& words, Engine::JsonWriter& answer);
    void Save(const Words& words, Engine::JsonWriter& answer);
    void Events(const Words& words, Engine::JsonWriter& answer);
    void LogLines(const Words& words, Engine::JsonWriter& answer);
    void Shot(const Words& words, Engine::JsonWriter& answer);
    void Size(const Words& words, Engine::JsonWriter& answer);
    void Clock(const Words& words, Engine::JsonWriter& answer);
    // Ends a day, week or month, so that what begins with the next one begins now.
    void Cycle(const Words& words, Engine::JsonWriter& answer);
    void Coins(const Words& words, Engine::JsonWriter& answer);
    // Opens a popup as its layout leaves it, before any feature has filled it.
    void Popup(const Words& words, Engine::JsonWriter& answer);
    // How everything that is reached over the network behaves from now on.
    void Server(const Words& words, Engine::JsonWriter& answer);
    // What the next purchase meets there.
    void Store(const Words& words, Engine::JsonWriter& answer);
    void Ads(const Words& words, Engine::JsonWriter& answer);
    void NativeCalls(const Words& words, Engine::JsonWriter& answer);
    void Pause(const Words& words, Engine::JsonWriter& answer);
    void Resume(const Words& words, Engine::JsonWriter& answer);

    bool IsSceneRunning(const std::string& name) const;
    Infrastructure::PopupState StateOfPopup(const std::string& name) const;
    bool IsPopupOpen(const std::string& name) const;
    bool IsPopupClosed(const std::string& name) const;
    bool IsTextShown(const std::string& words) const;

    void RunFrames(int count, float seconds = 1 / 60.0f);
    void MoveClock(double seconds);
    // Tilts the joystick as told, as soon as there is one that takes it.
    void HoldStick();
    // Throws before the saved game has been read.
    Engine::Scope& StartedGame() const;
    // By an object's name, its path's end, or its text; visible ones only. Throws when there is none.
    Engine::SceneObject& FindVisible(const std::string& name) const;
    // The topmost visible interface object that `matches`; null when there is none.
    Engine::SceneObject* FindVisible(const std::function<bool(const Engine::SceneObject&)>& matches) const;
    void Touch(Engine::Vec2 from, Engine::Vec2 to, float seconds, Engine::JsonWriter& answer);
    void WriteTree(const Engine::SceneObject& object, Engine::JsonWriter& answer) const;
    Engine::Vec2 Flip(Engine::Vec2 pictureOrScreen) const;
    Engine::Vec2 PointOf(const std::string& x, const std::string& y) const;

    Application& application_;
    std::optional<Engine::Vec2> waitingStick_;
    std::vector<std::string> log_;
    std::vector<std::string> events_;
    std::vector<std::string> nativeCalls_;
    Engine::Subscriptions publisher_;
    Engine::Log::Sink logBefore_;
};

}  // namespace App
