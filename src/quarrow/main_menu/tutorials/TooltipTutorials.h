// The first words in a level: one bubble at a time, at a fixed place of the screen, while the level is played
// as usual. How to move and what to eat on level 1, how a level is won on level 2, and the super speed in the
// first level that has it.
#pragma once

#include "engine/base/Handle.h"
#include "quarrow/main_menu/tutorials/TutorialBase.h"

namespace Infrastructure {
class AssetCatalogue;
class ConfigProvider;
class CustomTooltip;
class InputService;
class MainUIProvider;
class SceneLoadController;
class TooltipService;
}  // namespace Infrastructure
namespace Features::Events {
class TaskCompleteTutorialEvent;
}
namespace Features::Level {
class LevelService;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Tutorials {

class TooltipTutorial : public TutorialBase {
public:
    TooltipTutorial(const Infrastructure::ConfigProvider& configProvider,
                    const Infrastructure::SceneLoadController& sceneLoadController,
                    const Infrastructure::MainUIProvider& mainUI,
                    Infrastructure::TooltipService& tooltipService,
                    const Infrastructure::InputService& inputService, const Level::LevelService& levelService,
                    const SuperSpeed::SuperSpeedController& superSpeedController,
                    Events::TaskCompleteTutorialEvent& taskCompleteEvent);

protected:
    // A tooltip that goes with the tutorial's step.
    class Shown {
    public:
        explicit Shown(Engine::Ref<Infrastructure::CustomTooltip> tooltip) : tooltip_(std::move(tooltip)) {}
        Shown(Shown&& other) noexcept : tooltip_(std::exchange(other.tooltip_, {})) {}
        ~Shown();
        Engine::Task<> CloseAsync();

    private:
        Engine::Ref<Infrastructure::CustomTooltip> tooltip_;
    };

    bool IsInLevel(int levelNumber) const;
    // A moment after the level has come into view. `icon` is for a tooltip with room for one.
    Engine::Task<Shown> ShowTooltipAsync(std::string key, std::string icon = {});
    // The tooltip stays until so many seconds after the player has begun to steer.
    Engine::Task<> ShowIntoPlayAsync(std::string key, float seconds);

    const Infrastructure::ConfigProvider& configProvider_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Infrastructure::MainUIProvider& mainUI_;
    Infrastructure::TooltipService& tooltipService_;
    const Infrastructure::InputService& inputService_;
    const Level::LevelService& levelService_;
    const SuperSpeed::SuperSpeedController& superSpeedController_;
    Events::TaskCompleteTutorialEvent& taskCompleteEvent_;
};

class MoveTooltipTutorial final : public TooltipTutorial {
public:
    using TooltipTutorial::TooltipTutorial;
    bool CanBeStarted() const override { return IsInLevel(1); }

private:
    Engine::Task<> PlayAsync() override { return ShowIntoPlayAsync("MoveTutorialTooltip", 0.5f); }
};

class EatTooltipTutorial final : public TooltipTutorial {
public:
    using TooltipTutorial::TooltipTutorial;
    bool CanBeStarted() const override { return IsInLevel(1); }

private:
    Engine::Task<> PlayAsync() override;
};

class FinishLevelTooltipTutorial final : public TooltipTutorial {
public:
    using TooltipTutorial::TooltipTutorial;
    bool CanBeStarted() const override { return IsInLevel(2); }

private:
    Engine::Task<> PlayAsync() override { return ShowIntoPlayAsync("FinishLevelTutorialTooltip", 7.5f); }
};

class SuperSpeedTooltipTutorial final : public TooltipTutorial {
public:
    using TooltipTutorial::TooltipTutorial;
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override { return ShowIntoPlayAsync("SuperSpeedTutorialTooltip", 3); }
};

// The tooltips themselves, by their keys.
void AddTutorialTooltips(Infrastructure::AssetCatalogue& assets);

}  // namespace Features::Tutorials
