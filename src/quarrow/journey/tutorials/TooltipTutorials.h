// The first words in a level: one bubble at a time, at a fixed place of the screen, while the level is played
// as usual. How to move and what to eat on level 1, how a level is won on level 2, and the super speed in the
// first level that has it.
#pragma once

#include "engine/base/Handle.h"
#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Infrastructure {
class AssetCatalogue;
class CustomTooltip;
}  // namespace Infrastructure
namespace Features::Events {
class TaskCompleteTutorialEvent;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Tutorials {

class TooltipTutorial : public TutorialBase {
protected:
    using TutorialBase::TutorialBase;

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
};

class MoveTooltipTutorial final : public TooltipTutorial {
public:
    explicit MoveTooltipTutorial(const TutorialGame& game) : TooltipTutorial(game) {}
    bool CanBeStarted() const override { return IsInLevel(1); }

private:
    Engine::Task<> PlayAsync() override { return ShowIntoPlayAsync("MoveTutorialTooltip", 0.5f); }
};

class EatTooltipTutorial final : public TooltipTutorial {
public:
    EatTooltipTutorial(const TutorialGame& game, Events::TaskCompleteTutorialEvent& taskCompleteEvent)
        : TooltipTutorial(game), taskCompleteEvent_(taskCompleteEvent) {}
    bool CanBeStarted() const override { return IsInLevel(1); }

private:
    Engine::Task<> PlayAsync() override;

    Events::TaskCompleteTutorialEvent& taskCompleteEvent_;
};

class FinishLevelTooltipTutorial final : public TooltipTutorial {
public:
    explicit FinishLevelTooltipTutorial(const TutorialGame& game) : TooltipTutorial(game) {}
    bool CanBeStarted() const override { return IsInLevel(2); }

private:
    Engine::Task<> PlayAsync() override { return ShowIntoPlayAsync("FinishLevelTutorialTooltip", 7.5f); }
};

class SuperSpeedTooltipTutorial final : public TooltipTutorial {
public:
    SuperSpeedTooltipTutorial(const TutorialGame& game, const SuperSpeed::SuperSpeedController& superSpeed)
        : TooltipTutorial(game), superSpeed_(superSpeed) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override { return ShowIntoPlayAsync("SuperSpeedTutorialTooltip", 3); }

    const SuperSpeed::SuperSpeedController& superSpeed_;
};

// The tooltips themselves, by their keys.
void AddTutorialTooltips(Infrastructure::AssetCatalogue& assets);

}  // namespace Features::Tutorials
