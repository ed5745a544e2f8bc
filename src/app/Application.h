// The running program: the machine's devices, the world of scene objects, and the order of one frame. The window's
// loop, the driving mode and whole-game tests each call RunFrame; nothing in here knows which of them it is.
//
// One frame: input; then for each physics step { fixed ticks, components' physics steps, simulation, triggers };
// waiting tasks; ticks; updates; late ticks; layout; the picture; end-of-frame waits; removal of what was destroyed.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/ContentFolder.h"
#include "engine/assets/Picture.h"
#include "engine/base/DateTime.h"
#include "engine/base/Math.h"
#include "engine/platform/Display.h"

namespace App {

struct Options {
    std::string dataFolder;             // empty: the system's own place for the application's data
    std::string configFolder;           // JSON texts of configuration tables by class name
    uint64_t seed = 0;                  // 0: a new one each start
    Engine::IVec2 size{540, 960};
    std::optional<Engine::DateTime> date;  // the device's date at start; the clock then moves with the frames
    bool headless = false;
};

class Application {
public:
    explicit Application(const Options& options);
    ~Application();

    // False once the player has left and everything is saved.
    bool RunFrame(float seconds);
    // Draws the frame anew; works without a window too.
    Engine::Picture TakePicture();
    // What the window's close button does.
    void Close();

    // What the driving mode and whole-game tests look at.
    struct Machine;
    Machine& GetMachine() { return *machine_; }

private:
    void HandleInput();
    void RunPhysicsSteps();
    void Draw();

    std::unique_ptr<Machine> machine_;
};

}  // namespace App
