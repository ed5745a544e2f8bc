#include "quarrow/journey/tutorials/TooltipTutorials.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/input/InputService.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using Level::CollectableType;

TooltipTutorial::Shown::~Shown() {
    if (tooltip_) tooltip_->Dispose();
}

Task<> TooltipTutorial::Shown::CloseAsync() {
    return tooltip_->CloseAsync();
}

bool TooltipTutorial::IsInLevel(int levelNumber) const {
    return game_.IsInLevel() && game_.levels.CurrentLevelNumber() == levelNumber;
}

Task<TooltipTutorial::Shown> TooltipTutorial::ShowTooltipAsync(std::string key, std::string icon) {
    co_await Seconds(0.5f);
    Ref<CustomTooltip> tooltip =
        co_await game_.tooltips.CreateCustomTooltipAsync(key, game_.mainUI.LevelTooltipRoot(), {});
    Shown shown(tooltip);
    if (!icon.empty()) tooltip->SetIcon(std::move(icon));
    tooltip->Initialize();
    tooltip->Show(game_.configs.Get<CustomTooltipConfiguration>().GetData(key));
    co_return shown;
}

Task<> TooltipTutorial::ShowIntoPlayAsync(std::string key, float seconds) {
    Shown tooltip = co_await ShowTooltipAsync(std::move(key));
    co_await Until([this] { return game_.input.HasInput(); });
    co_await Seconds(seconds);
    co_await tooltip.CloseAsync();
}

Task<> EatTooltipTutorial::PlayAsync() {
    constexpr CollectableType Target = CollectableType::CucumberSliceSmile;
    Shown tooltip = co_await ShowTooltipAsync(
        "EatTutorialTooltip", game_.configs.Get<Level::CollectablesConfig>().IconName(Target));
    bool isEaten = false;
    Subscription eating =
        taskCompleteEvent_.Subscribe([&](CollectableType type) { isEaten |= type == Target; });
    co_await Until([&] { return isEaten; });
    co_await tooltip.CloseAsync();
}

bool SuperSpeedTooltipTutorial::CanBeStarted() const {
    return game_.IsInLevel() && superSpeed_.IsSuperSpeedActive();
}

}  // namespace Features::Tutorials
