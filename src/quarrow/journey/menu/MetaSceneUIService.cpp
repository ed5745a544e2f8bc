/*
 * Lays the table for the current level and shows it with the widgets when the menu begins, then
 * hides both in the opposite order when it ends.
 */
#include "quarrow/journey/menu/MetaSceneUIService.h"

#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/menu/MenuTable.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::MainMenu {

MetaSceneUIService::MetaSceneUIService(const Infrastructure::MainUIProvider& mainUIProvider,
                                       const Level::LevelService& levelService, WidgetManager& widgetManager)
    : mainBg_(mainUIProvider.Part<MenuTable>()), levelService_(levelService), widgetManager_(widgetManager) {}

void MetaSceneUIService::Initialize() {
    // Laid before it is switched on, so that it doesn't appear with the treats of an earlier
    // level.
    mainBg_.Lay(levelService_.CurrentLevelNumber(), levelService_.GetCurrentLevelData());
    mainBg_.Object().SetActive(true);
    widgetManager_.ShowWidgets();
}

void MetaSceneUIService::Deinitialize() {
    widgetManager_.HideWidgets();
    mainBg_.Object().SetActive(false);
}

}  // namespace Features::MainMenu
