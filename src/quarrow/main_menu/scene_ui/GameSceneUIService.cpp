#include "quarrow/main_menu/scene_ui/GameSceneUIService.h"

#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/main_menu/scene_ui/MenuTable.h"
#include "quarrow/main_menu/start_level/StartLevelButtonView.h"
#include "quarrow/main_menu/widgets/WidgetManager.h"

namespace Features::MainMenu {

void GameSceneUIService::Initialize() {
    widgetManager_.HideWidgets();
    mainUIProvider_.MetaSceneBg().Object().SetActive(false);
    mainUIProvider_.Hud().Part<StartLevelButtonView>().Object().SetActive(false);
}

}  // namespace Features::MainMenu
