#include "quarrow/journey/menu/GameSceneUIService.h"

#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Infrastructure {

void GameSceneUIService::Initialize() {
    widgetManager_.HideWidgets();
    SetMainBgActive(false);
    mainUIProvider_.Hud().Part<Features::MainMenu::StartLevelButtonView>().Object().SetActive(false);
}

void GameSceneUIService::SetMainBgActive(bool value) {
    mainUIProvider_.MetaSceneBgRoot().SetActive(value);
}

}  // namespace Infrastructure
