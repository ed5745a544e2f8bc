/*
 * Registers what makes up the menu with the game's feature list: a template for the team screen,
 * two services given no phase, five for the menu and one for the level. Nothing is created by hand
 * here.
 */
#include "quarrow/journey/menu/BottomPanelController.h"
#include "quarrow/journey/menu/GameSceneUIService.h"
#include "quarrow/journey/menu/MainMenuUnlockInfoService.h"
#include "quarrow/journey/menu/MetaSceneUIService.h"
#include "quarrow/journey/menu/PreBoosterPopupController.h"
#include "quarrow/journey/menu/StartLevelButtonController.h"
#include "quarrow/journey/menu/SuperSpeedAnnouncement.h"
#include "quarrow/journey/menu/TeamScreen.h"
#include "quarrow/toolkit/features/FeatureList.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Infrastructure {

using namespace Features::Boosters;
using namespace Features::MainMenu;
using namespace Features::SuperSpeed;

void AddMenu(FeatureList& game) {
    game.Template(BuildTeamScreen);
    game.Service<MainMenuUnlockInfoService, INextSceneRule>();
    game.Service<TeamUiController>();
    game.Service<MetaSceneUIService>(During::Menu);
    game.Service<StartLevelButtonController>(During::Menu);
    // Holds a reference to StartLevelButtonController and listens to its OnStartClicked, so both
    // belong to the same phase.
    game.Service<PreBoosterPopupController>(During::Menu);
    game.Service<SuperSpeedAnnouncement>(During::Menu);
    game.Service<BottomPanelController>(During::Menu);
    game.Service<GameSceneUIService>(During::Level);
}

}  // namespace Infrastructure
