// Takes away what only the menu shows when a level's scene starts; the menu's own scene brings it back. The
// level's HUD makes room for popups that show the player's coins in its place.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Features::MainMenu {
class WidgetManager;
}

namespace Infrastructure {

class MainUIProvider;
class PopupBase;
class PopupService;
enum class PopupState : uint8_t;

class GameSceneUIService final : public ISystemInitializable, public ISystemDeinitializable {
public:
    GameSceneUIService(const MainUIProvider& mainUIProvider, Features::MainMenu::WidgetManager& widgetManager,
                       PopupService& popupService)
        : mainUIProvider_(mainUIProvider), widgetManager_(widgetManager), popupService_(popupService) {}

    void Initialize() override;
    void Deinitialize() override;
    void SetMainBgActive(bool value);

private:
    void MakeRoomFor(PopupBase& popup, PopupState state);
    void FadeHud(float seconds);

    const MainUIProvider& mainUIProvider_;
    Features::MainMenu::WidgetManager& widgetManager_;
    PopupService& popupService_;

    std::vector<const PopupBase*> withCoins_;  // open ones
    BroTweenSafe fade_;
    Engine::Subscription popups_;
};

}  // namespace Infrastructure
