// The running program: the machine's devices, the world of scene objects, and the order of one frame. The
// window's loop, the driving mode and whole-game tests each call RunFrame; nothing in here knows which of
// them it is.
//
// One frame: input; then for each physics step { fixed ticks, components' physics steps, simulation, triggers
// }; waiting tasks; ticks; updates; late ticks; layout; the picture; end-of-frame waits; removal of what was
// destroyed.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/assets/ContentFolder.h"
#include "engine/assets/ModelLibrary.h"
#include "engine/assets/Picture.h"
#include "engine/audio/Audio.h"
#include "engine/base/DateTime.h"
#include "engine/base/FrameClock.h"
#include "engine/base/Random.h"
#include "engine/net/LocalNetwork.h"
#include "engine/physics/PhysicsScene.h"
#include "engine/platform/Device.h"
#include "engine/platform/Display.h"
#include "engine/platform/Files.h"
#include "engine/platform/HapticMotor.h"
#include "engine/render/WorldRenderer.h"
#include "engine/scene/World.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/core/scenes/SceneLoader.h"
#include "stand_ins/game_server/LocalServer.h"
#include "stand_ins/game_server/ServerConnection.h"
#include "stand_ins/publisher_sdk/Publisher.h"

namespace App {

struct Options {
    std::string dataFolder;    // empty: the system's own place for the application's data
    std::string configFolder;  // JSON texts of configuration tables by class name
    std::optional<StandIns::ServerAddress>
        server;                            // a running game server, in place of the one within the process
    uint64_t seed = 0;                     // 0: another one each start
    std::optional<Engine::IVec2> size;     // 540x960, or a window as large as the screen allows
    std::optional<Engine::DateTime> date;  // the device's date at start
    bool headless = false;  // no window and no sound, and a date that moves with the frames alone
};

class Application final : public Infrastructure::IBootLoader {
public:
    // Throws DeviceError or GraphicsError, with one line for the player, when the machine lacks something.
    explicit Application(const Options& options);
    ~Application() override;

    // False once the player has left and everything is saved.
    bool RunFrame(float seconds);
    int FrameRate() const { return std::max(display_->FrameRate(), 1); }
    // What the window's close button does.
    void Close() { isClosing_ = true; }
    // The present frame; without a window it is drawn for this.
    Engine::Picture TakePicture();

    void LoadBootScene() override;
    // The next frame throws it.
    void GiveUp(std::exception_ptr error) override { failure_ = std::move(error); }

    // For the driving mode and whole-game tests.
    Engine::World& GetWorld() { return world_; }
    Engine::UiSystem& GetUi() { return ui_; }
    Engine::FrameClock& Clock() { return clock_; }
    Engine::ManualClock* MovableClock() { return manualClock_; }
    // Input as if it came from the device; only without a window.
    void Push(Engine::InputEvent event);
    // The screen gets another size, as a window does or a phone that is turned; only without a window.
    void SetSize(Engine::IVec2 size);
    // Such a server answers in real time, not by the frames' clock.
    bool HasRunningServer() const { return options_.server.has_value(); }
    // The one within the process, and the way to it; null beside a running one.
    StandIns::LocalServer* Server() { return server_.get(); }
    Engine::LocalNetwork* WayToServer() { return localNetwork_; }
    // The services of the boot scene; null until it is loaded.
    Engine::Scope* Services();
    // What stands in for the publisher and the store.
    StandIns::Publisher& Publisher() { return *publisher_; }

private:
    struct Graphics;

    // Window, sound and clock, or what stands in for them in a game that is driven.
    void OpenDevices();
    void ConnectRemoteWorld();
    // For the server within the process.
    Engine::LocalAnswer Answer(const Engine::HttpRequest& request) const;
    // Whether it has happened since the last frame.
    bool Has(Engine::InputEvent::Kind kind) const;
    void HandleDeviceEvents();
    void SetPaused(bool isPaused);
    void LetUploadsArrive();
    void RunPhysicsSteps();
    void ShowFrame();
    void Draw();
    Engine::Task<> BootAsync();

    Options options_;
    std::optional<Engine::FolderLock> folderLock_;
    Engine::DeviceInfo device_;
    Engine::ContentFolder content_;
    Engine::ModelLibrary models_;
    std::unique_ptr<Engine::Files> files_;
    std::unique_ptr<Engine::DeviceClock> deviceClock_;
    Engine::ManualClock* manualClock_ = nullptr;
    std::unique_ptr<Engine::Display> display_;
    Engine::NullDisplay* nullDisplay_ = nullptr;
    std::unique_ptr<Engine::AudioDevice> audio_;
    std::unique_ptr<Engine::HapticMotor> hapticMotor_;
    Engine::Random random_;
    std::unique_ptr<StandIns::Publisher> publisher_;
    std::unique_ptr<StandIns::LocalServer> server_;
    std::unique_ptr<Engine::Network> network_;
    Engine::LocalNetwork* localNetwork_ = nullptr;

    Engine::FrameClock clock_;
    Engine::TaskLoop tasks_{clock_};
    Engine::PhysicsWorld physics_;
    Engine::RenderWorld renderWorld_;
    Engine::RenderView renderView_;
    std::unique_ptr<Engine::SpriteAtlas> pictures_;
    std::unique_ptr<Engine::Font> font_;
    Engine::World world_{clock_};
    Engine::PhysicsScene& physicsScene_ = world_.AddRoot("Physics").Add<Engine::PhysicsScene>(physics_);
    Engine::UiSystem ui_;
    Engine::UiInput uiInput_{ui_};

    std::vector<Engine::InputEvent> events_;
    Engine::TaskScope boot_;
    std::unique_ptr<Graphics> graphics_;
    bool isClosing_ = false;
    std::exception_ptr failure_;
    bool isPaused_ = false;
    double absence_ = 0;  // seconds in the background, for the first frame afterwards
};

}  // namespace App
