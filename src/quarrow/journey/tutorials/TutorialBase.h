// The base of every tutorial. One that is added writes when it may start and what happens:
//
//     class ShopTutorial final : public TutorialBase {
//     public:
//         using TutorialBase::TutorialBase;
//         bool CanBeStarted() const override { return game_.IsInMenu(); }
//
//     private:
//         Engine::Task<> PlayAsync() override;
//     };
//
// and gets its line in TutorialService.cpp. The same object may play again after it was stopped.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"

namespace Infrastructure {
class ConfigProvider;
class FreeScreen;
class InputService;
class InputUiService;
class MainUIProvider;
class PauseService;
class PopupService;
class SceneLoadController;
class TooltipService;
}  // namespace Infrastructure
namespace Features::Level {
class LevelService;
}

namespace Features::Tutorials {

class TutorialConfiguration;

// What tutorials know of the game and work with.
class TutorialGame {
public:
    TutorialGame(const Infrastructure::ConfigProvider& configs, const Infrastructure::MainUIProvider& mainUI,
                 const Infrastructure::InputService& input, Infrastructure::InputUiService& uiInput,
                 Infrastructure::PopupService& popups, Infrastructure::TooltipService& tooltips,
                 const Level::LevelService& levels, Infrastructure::FreeScreen& freeScreen,
                 Infrastructure::PauseService& pause, const Infrastructure::SceneLoadController& scenes);

    const Infrastructure::ConfigProvider& configs;
    const TutorialConfiguration& configuration;
    const Infrastructure::MainUIProvider& mainUI;
    const Infrastructure::InputService& input;
    Infrastructure::InputUiService& uiInput;
    Infrastructure::PopupService& popups;
    Infrastructure::TooltipService& tooltips;
    const Level::LevelService& levels;
    Infrastructure::FreeScreen& freeScreen;
    Infrastructure::PauseService& pause;

    bool IsInLevel() const;
    bool IsInMenu() const;

private:
    const Infrastructure::SceneLoadController& scenes_;
};

class TutorialBase {
public:
    explicit TutorialBase(const TutorialGame& game) : game_(game) {}
    TutorialBase(const TutorialBase&) = delete;
    virtual ~TutorialBase() = default;

    // True when the player has done what it asks for; else it gave up, and comes again another time.
    Engine::Event<bool> OnEnd;

    virtual bool CanBeStarted() const = 0;
    // Offered on one level and never again: until it has begun, the menu doesn't let the player start that level.
    virtual bool IsOfOneLevel() const { return false; }
    // Started, but it has shown nothing yet and may wait long: another that is due takes its place.
    virtual bool IsWaiting() const { return false; }
    // Whether it has had its turn as soon as it starts: one that is stopped doesn't come again.
    virtual bool IsMissable() const { return false; }
    void Start();
    // Ends it where it stands; it does not complete.
    void Stop() { steps_.Clear(); }

protected:
    // All steps, up to the player's success. What they show belongs to their local variables: it then goes
    // with them, also when the tutorial is stopped. OperationCancelled gives up.
    virtual Engine::Task<> PlayAsync() = 0;
    // The moment before a step that points into what is open, without taps. Ends the tutorial when a tap from
    // before has made it impossible.
    Engine::Task<> PrepareAsync(float seconds = 0.5f);

    const TutorialGame& game_;

private:
    Engine::Task<> PlayToTheEndAsync();

    Engine::TaskScope steps_;
};

}  // namespace Features::Tutorials
