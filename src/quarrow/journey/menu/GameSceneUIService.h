// Takes away what only the menu shows when a level's scene starts. The menu's own scene brings it back.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Features::MainMenu {
class WidgetManager;
}

namespace Infrastructure {

class MainUIProvider;

class GameSceneUIService final : public ISystemInitializable {
public:
    GameSceneUIService(const MainUIProvider& mainUIProvider, Features::MainMenu::WidgetManager& widgetManager)
        : mainUIProvider_(mainUIProvider), widgetManager_(widgetManager) {}

    void Initialize() override;
    void SetMainBgActive(bool value);

private:
    const MainUIProvider& mainUIProvider_;
    Features::MainMenu::WidgetManager& widgetManager_;
};

}  // namespace Infrastructure
