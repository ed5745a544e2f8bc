#include "quarrow/game/MainUI.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/gameplay/boosters/BoostersPanelHud.h"
#include "quarrow/gameplay/camera/CameraVFX.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"
#include "quarrow/gameplay/target_markers/TargetMarkers.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"
#include "quarrow/journey/menu/BottomPanelBase.h"
#include "quarrow/journey/menu/MenuTable.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/journey/settings/SettingsUIButton.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/live_events/reward_track/RewardTrackHud.h"
#include "quarrow/social/profile/PlayerProfileWidget.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/widgets/WidgetUIRoots.h"

namespace Infrastructure {

namespace {

// From the back to the front.
void BuildHud(Engine::SceneObject& hud) {
    hud.Add<Engine::CanvasGroup>();
    Features::Level::BuildLevelTimerHud(hud);
    Features::Level::BuildLevelTasksHud(hud);
    Features::Level::BuildExtraCollectableHud(hud);
    Features::MainMenu::BuildWidgetUIRoots(hud);
    Features::Boosters::BuildBoostersPanelHud(hud);
    Features::RewardTrack::BuildRewardTrackHud(hud);
    Features::MainMenu::BuildStartLevelButton(hud);
    Features::Economy::BuildCurrencyUIRoot(hud);
    Features::PlayerProfile::BuildPlayerProfileWidget(hud);
    BuildSettingsUIButton(hud);
}

}  // namespace

void AddMainUIParts(const MainUIProvider& mainUI) {
    auto& menuTable = mainUI.MetaSceneBgRoot().Add<Features::MainMenu::MenuTable>();
    menuTable.SetRaycastTarget(false);
    menuTable.Object().SetActive(false);
    mainUI.CameraVFXRoot().Add<CameraVFX>();
    BuildHud(mainUI.Hud().Object());
    menuTable.StandBetween(mainUI.Hud().Part<Features::RewardTrack::RewardTrackHudProgress>().Object(),
                           mainUI.Hud().Part<Features::MainMenu::StartLevelButtonView>().Object());
    mainUI.TargetMarkersRoot().Add<Features::Level::TargetMarkersRoot>();
    Features::MainMenu::BuildBottomPanel(mainUI.BottomPanelRoot());
    Features::Tutorials::BuildMaskTutorialPanel(mainUI.MaskTutorialRoot());
}

}  // namespace Infrastructure
