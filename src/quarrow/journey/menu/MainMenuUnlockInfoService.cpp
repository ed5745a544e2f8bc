#include "quarrow/journey/menu/MainMenuUnlockInfoService.h"

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/level_service/LevelService.h"

namespace Features::MainMenu {

void MainMenuUnlockConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<MainMenuUnlockDataConfig>(json);
    if (data.datas.empty()) throw std::runtime_error("it has no row");
    data_ = std::move(data);
}

MainMenuUnlockInfoService::MainMenuUnlockInfoService(const Infrastructure::ConfigProvider& configProvider,
                                                     const Level::LevelService& levelService)
    : unlockLevelNumber_(configProvider.Get<MainMenuUnlockConfig>().Item().unlockLevelNumber),
      levelService_(levelService) {}

bool MainMenuUnlockInfoService::IsUnlocked() const {
    return levelService_.CurrentLevelNumber() >= unlockLevelNumber_;
}

}  // namespace Features::MainMenu
