// New players go from level to level; the main menu is there from a certain level on. Asked when the next
// scene is chosen, and whether a level can be left for the menu.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Features::Level {
class LevelService;
}

namespace Features::MainMenu {

struct MainMenuUnlockData {
    int32_t unlockLevelNumber = 0;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("unlockLevelNumber", &MainMenuUnlockData::unlockLevelNumber));
    }
};

struct MainMenuUnlockDataConfig {
    std::vector<MainMenuUnlockData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &MainMenuUnlockDataConfig::datas));
    }
};

class MainMenuUnlockConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const MainMenuUnlockData& Item() const { return data_.datas.at(0); }
    void ReplaceData(std::string_view json) override;

private:
    MainMenuUnlockDataConfig data_{{{}}};
};

class MainMenuUnlockInfoService final : public Infrastructure::INextSceneRule {
public:
    MainMenuUnlockInfoService(const Infrastructure::ConfigProvider& configProvider,
                              const Level::LevelService& levelService);

    bool IsUnlocked() const;
    bool WantsGameScene() const override { return !IsUnlocked(); }
    bool LocksMenu() const override { return !IsUnlocked(); }

private:
    int unlockLevelNumber_;  // as it was when the game started
    const Level::LevelService& levelService_;
};

}  // namespace Features::MainMenu
