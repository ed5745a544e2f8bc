// Takes what belongs to the menu alone off the screen when a level begins.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class MainUIProvider;
}

namespace Features::MainMenu {

class WidgetManager;

class GameSceneUIService final : public Infrastructure::ISystemInitializable {
public:
    GameSceneUIService(const Infrastructure::MainUIProvider& mainUIProvider, WidgetManager& widgetManager)
        : mainUIProvider_(mainUIProvider), widgetManager_(widgetManager) {}

    void Initialize() override;

private:
    const Infrastructure::MainUIProvider& mainUIProvider_;
    WidgetManager& widgetManager_;
};

}  // namespace Features::MainMenu
