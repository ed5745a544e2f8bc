/*
 * Shows one tooltip over the running level and closes it when the player has done what it is
 * about. ShowTooltipAsync creates, fills and shows the tooltip and returns it as a Shown, which
 * disposes of it when the step's locals go. ShowIntoPlayAsync builds on this for tooltips that
 * close some time after the first input, while EatTooltipTutorial waits for an event instead.
 */
#include "quarrow/main_menu/tutorials/TooltipTutorials.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using Level::CollectableType;

TooltipTutorial::TooltipTutorial(const ConfigProvider& configProvider,
                                 const SceneLoadController& sceneLoadController, const MainUIProvider& mainUI,
                                 TooltipService& tooltipService, const InputService& inputService,
                                 const Level::LevelService& levelService,
                                 const SuperSpeed::SuperSpeedController& superSpeedController,
                                 Events::TaskCompleteTutorialEvent& taskCompleteEvent)
    : configProvider_(configProvider),
      sceneLoadController_(sceneLoadController),
      mainUI_(mainUI),
      tooltipService_(tooltipService),
      inputService_(inputService),
      levelService_(levelService),
      superSpeedController_(superSpeedController),
      taskCompleteEvent_(taskCompleteEvent) {}

// A moved-from Shown holds nothing, so the tooltip is disposed of once although Shown is returned
// by value. This also covers a tutorial stopped before CloseAsync.
TooltipTutorial::Shown::~Shown() {
    if (tooltip_) tooltip_->Dispose();
}

// Needs a Shown that still has its tooltip, not one that was moved from.
Task<> TooltipTutorial::Shown::CloseAsync() {
    return tooltip_->CloseAsync();
}

bool TooltipTutorial::IsInLevel(int levelNumber) const {
    // The number alone would not do: it is also the current one in the menu before the level.
    return levelService_.CurrentLevelNumber() == levelNumber && sceneLoadController_.IsGameSceneActive();
}

// Both strings are taken by value, so the coroutine owns them across its waits; a reference to a
// caller's temporary would dangle.
Task<TooltipTutorial::Shown> TooltipTutorial::ShowTooltipAsync(std::string key, std::string icon) {
    co_await Seconds(0.5f);
    Ref<CustomTooltip> tooltip =
        co_await tooltipService_.CreateCustomTooltipAsync(key, mainUI_.TooltipRoot(), {});
    // Takes over the tooltip at once, so that it is disposed of if a later step throws.
    Shown shown(tooltip);
    if (!icon.empty()) tooltip->SetIcon(std::move(icon));
    tooltip->Initialize();
    tooltip->Show(configProvider_.Get<CustomTooltipConfiguration>().GetData(key));
    co_return shown;
}

Task<> TooltipTutorial::ShowIntoPlayAsync(std::string key, float seconds) {
    Shown tooltip = co_await ShowTooltipAsync(std::move(key));
    // The time counts from the input, not from the showing: with 7.5 and a first input 2 seconds
    // after the tooltip appears, it begins to close at about 9.5.
    co_await Until([this] { return inputService_.HasInput(); });
    co_await Seconds(seconds);
    co_await tooltip.CloseAsync();
}

Task<> EatTooltipTutorial::PlayAsync() {
    constexpr CollectableType Target = CollectableType::CucumberSliceSmile;
    Shown tooltip = co_await ShowTooltipAsync(
        "EatTutorialTooltip", configProvider_.Get<Level::CollectablesConfig>().IconName(Target));
    bool isEaten = false;
    Subscription eating =
        taskCompleteEvent_.Subscribe([&](CollectableType type) { isEaten |= type == Target; });
    co_await Until([&] { return isEaten; });
    co_await tooltip.CloseAsync();
}

bool SuperSpeedTooltipTutorial::CanBeStarted() const {
    // No level number is tested: it holds in any level played with super speed active.
    return superSpeedController_.IsSuperSpeedActive() && sceneLoadController_.IsGameSceneActive();
}

}  // namespace Features::Tutorials
