#include "quarrow/main_menu/scene_ui/MetaSceneUIService.h"

#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/main_menu/scene_ui/MenuTable.h"
#include "quarrow/main_menu/widgets/WidgetManager.h"

namespace Features::MainMenu {

MetaSceneUIService::MetaSceneUIService(const Infrastructure::MainUIProvider& mainUIProvider,
                                       const Level::LevelService& levelService, WidgetManager& widgetManager)
    : mainBg_(mainUIProvider.MetaSceneBg()), levelService_(levelService), widgetManager_(widgetManager) {}

void MetaSceneUIService::Initialize() {
    mainBg_.Lay(levelService_.CurrentLevelNumber(), levelService_.GetCurrentLevelData());
    mainBg_.Object().SetActive(true);
    widgetManager_.ShowWidgets();
}

void MetaSceneUIService::Deinitialize() {
    widgetManager_.HideWidgets();
    mainBg_.Object().SetActive(false);
}

}  // namespace Features::MainMenu
