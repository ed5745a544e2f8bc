#include "quarrow/main_menu/scene_ui/MetaSceneUIService.h"

#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/main_menu/scene_ui/MenuTable.h"

namespace Features::MainMenu {

MetaSceneUIService::MetaSceneUIService(const Infrastructure::MainUIProvider& mainUIProvider,
                                       const Level::LevelService& levelService)
    : mainBg_(mainUIProvider.MetaSceneBg()), levelService_(levelService) {}

void MetaSceneUIService::Initialize() {
    mainBg_.Lay(levelService_.CurrentLevelNumber());
    mainBg_.Object().SetActive(true);
}

void MetaSceneUIService::Deinitialize() {
    mainBg_.Object().SetActive(false);
}

}  // namespace Features::MainMenu
