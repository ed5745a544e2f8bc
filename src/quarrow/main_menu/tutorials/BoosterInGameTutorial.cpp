/*
 * Darkens the HUD around one booster's slot and waits until the player taps that slot.
 * CanBeStarted compares the booster's unlock level with the current one; PlayAsync then builds the
 * mask, adds a tooltip and a pointer where places are configured, and listens for the tap. Both
 * find the booster's row through FindBooster. The highlight and the subscription are local to
 * PlayAsync, so they last as long as its steps.
 */
#include "quarrow/main_menu/tutorials/BoosterInGameTutorial.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/economy/boosters/BoosterConfig.h"
#include "quarrow/economy/boosters/BoostersPanelHud.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/main_menu/tutorials/MaskTutorialPanel.h"
#include "quarrow/main_menu/tutorials/TutorialConfiguration.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

BoosterInGameTutorial::BoosterInGameTutorial(const Boosters::BoosterType& type,
                                             const ConfigProvider& configProvider,
                                             const SceneLoadController& sceneLoadController,
                                             const MainUIProvider& mainUI,
                                             const Level::LevelService& levelService)
    : type_(type),
      configProvider_(configProvider),
      sceneLoadController_(sceneLoadController),
      mainUI_(mainUI),
      levelService_(levelService) {}

// Searches the in-game boosters by type and returns the first match, or null if there is none. The
// pointer leads into the configuration's rows, so callers look it up anew and do not keep it.
const Boosters::BoosterData* BoosterInGameTutorial::FindBooster() const {
    const auto& rows = configProvider_.Get<Boosters::BoosterConfig>().InGameBoosters();
    auto row = std::ranges::find(rows, type_, &Boosters::BoosterData::type);
    return row == rows.end() ? nullptr : &*row;
}

bool BoosterInGameTutorial::CanBeStarted() const {
    const Boosters::BoosterData* booster = FindBooster();
    // The level must be equal, not just reached: a booster unlocked at 8 is taught on level 8 and
    // not on 9. The null test has to come first.
    return booster && booster->unlockLevel == levelService_.CurrentLevelNumber() &&
           sceneLoadController_.IsGameSceneActive();
}

Task<> BoosterInGameTutorial::PlayAsync() {
    co_await Seconds(0.5f);
    auto& slot = mainUI_.Hud().Part<Boosters::BoostersPanelHud>().GetSlotView(type_);
    TutorialHighlight highlight(mainUI_.GetMaskTutorialPanel());
    highlight.AddNewComplexMask(slot.Object(), true);
    // Without configured places the slot is still masked and the tap still awaited; just the
    // tooltip and the pointer are left out.
    if (const TutorialPlaces* places =
            configProvider_.Get<TutorialConfiguration>().GetInGameBoosterUseData(type_)) {
        // Dereferenced without a test: it relies on CanBeStarted having found the row before the
        // start.
        const Boosters::BoosterData& booster = *FindBooster();
        // {:g} drops needless zeros, so 10.0 seconds read "10" and 7.5 read "7.5".
        highlight.AddNewTooltip(LocalizationService::I().Get(booster.descriptionTutorialKey,
                                                             fmt::format("{:g}", booster.durationSec)),
                                slot.Object().Rectangle(), places->tooltipOrientation,
                                places->TooltipOffset());
        highlight.AddNewPointer(slot.Object().Rectangle(), places->pointerOrientation,
                                places->PointerOffset());
    }
    // Declared before the subscription, hence destroyed after it: the callback writes to this
    // local by reference.
    bool isTapped = false;
    Subscription tap = slot.OnClick.Subscribe([&] { isTapped = true; });
    co_await Until([&] { return isTapped; });
}

}  // namespace Features::Tutorials
