// Shows what makes the menu while it is there: the laid table, and the side widgets.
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
class WidgetManager;

class MetaSceneUIService final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISystemDeinitializable {
public:
    MetaSceneUIService(const Infrastructure::MainUIProvider& mainUIProvider,
                       const Level::LevelService& levelService, WidgetManager& widgetManager);

    void Initialize() override;
    void Deinitialize() override;

private:
    MenuTable& mainBg_;
    const Level::LevelService& levelService_;
    WidgetManager& widgetManager_;
};

}  // namespace Features::MainMenu
