// Lays the table behind the menu while the menu is there.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class MainUIProvider;
}
namespace Features::Level {
class LevelService;
}

namespace Features::MainMenu {

class MenuTable;

class MetaSceneUIService final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISystemDeinitializable {
public:
    MetaSceneUIService(const Infrastructure::MainUIProvider& mainUIProvider,
                       const Level::LevelService& levelService);

    void Initialize() override;
    void Deinitialize() override;

private:
    MenuTable& mainBg_;
    const Level::LevelService& levelService_;
};

}  // namespace Features::MainMenu
