#include "quarrow/core/ui/HudLayout.h"

#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/gameplay/boosters/BoostersPanelHud.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/journey/settings/SettingsUIButton.h"
#include "quarrow/live_events/reward_track/RewardTrackHud.h"
#include "quarrow/social/profile/PlayerProfileWidget.h"
#include "quarrow/toolkit/widgets/WidgetUIRoots.h"

namespace Infrastructure {

void BuildHud(Engine::SceneObject& hud) {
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

}  // namespace Infrastructure
