#include "quarrow/core/ui/GameSceneUIService.h"

#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/main_menu/scene_ui/MenuTable.h"
#include "quarrow/main_menu/start_level/StartLevelButtonView.h"
#include "quarrow/main_menu/widgets/WidgetManager.h"

namespace Infrastructure {

void GameSceneUIService::Initialize() {
    widgetManager_.HideWidgets();
    SetMainBgActive(false);
    mainUIProvider_.Hud().Part<Features::MainMenu::StartLevelButtonView>().Object().SetActive(false);
}

void GameSceneUIService::SetMainBgActive(bool value) {
    mainUIProvider_.MetaSceneBg().Object().SetActive(value);
}

}  // namespace Infrastructure
