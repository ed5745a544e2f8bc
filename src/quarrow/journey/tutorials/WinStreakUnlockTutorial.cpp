#include "quarrow/journey/tutorials/WinStreakUnlockTutorial.h"

#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/live_events/win_streak/WinStreakUIPanel.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

bool WinStreakUnlockTutorial::CanBeStarted() const {
    return winStreak_.IsFeatureEnabled() && winStreak_.UnlockLevel() == game_.levels.CurrentLevelNumber() &&
           game_.IsInMenu() && game_.popups.IsPopupOpened<Boosters::PreBoostersPopup>();
}

Task<> WinStreakUnlockTutorial::PlayAsync() {
    auto popup = co_await game_.popups.GetAsync<Boosters::PreBoostersPopup>();
    co_await PrepareAsync();
    auto& panel = *popup->GetPieces().winStreakPanel;
    {
        TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
        highlight.AddDynamicElements(panel.Object(), game_.configuration.GetWinStreakUnlockData());
        co_await highlight.TapAnywhereAsync();
    }
    panel.OpenTooltip();
}

}  // namespace Features::Tutorials
