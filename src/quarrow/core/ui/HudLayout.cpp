#include "quarrow/core/ui/HudLayout.h"

#include "quarrow/core/settings/SettingsUIButton.h"
#include "quarrow/economy/boosters/BoostersPanelHud.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"
#include "quarrow/gameplay/timer/LevelTimerHud.h"
#include "quarrow/main_menu/start_level/StartLevelButtonView.h"
#include "quarrow/main_menu/widgets/WidgetUIRoots.h"
#include "quarrow/social/profile/PlayerProfileWidget.h"

namespace Infrastructure {

void BuildHud(Engine::SceneObject& hud) {
    Features::Level::BuildLevelTimerHud(hud);
    Features::Level::BuildLevelTasksHud(hud);
    Features::Level::BuildExtraCollectableHud(hud);
    Features::MainMenu::BuildWidgetUIRoots(hud);
    Features::Boosters::BuildBoostersPanelHud(hud);
    Features::MainMenu::BuildStartLevelButton(hud);
    Features::Economy::BuildCurrencyUIRoot(hud);
    Features::PlayerProfile::BuildPlayerProfileWidget(hud);
    BuildSettingsUIButton(hud);
}

}  // namespace Infrastructure
