// The menu's tabs: the menu itself, and the screens beside it. A screen that opens or closes by other means
// takes its tab with it. Where the tabs are switched off by table, the shop has a widget in their place.
#pragma once

#include <map>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class MainUIProvider;
class PopupBase;
class PopupService;
enum class PopupState : uint8_t;
}  // namespace Infrastructure

namespace Infrastructure::PurchaseSystem {
class PurchaseOfferContainer;
}
namespace Features::ShopUi {
class ShopController;
}

namespace Features::MainMenu {

class BottomPanelBase;
class BottomPanelConfiguration;
class TeamUiController;
class WidgetManager;

class BottomPanelController final : public Infrastructure::ISystemInitializable,
                                    public Infrastructure::ISystemDeinitializable {
public:
    static constexpr const char* BUTTON_PLAY = "button_play";
    static constexpr const char* BUTTON_SHOP = "button_shop";
    static constexpr const char* BUTTON_TEAM = "button_team";

    BottomPanelController(Infrastructure::PopupService& popupService,
                          const Infrastructure::ConfigProvider& configProvider,
                          TeamUiController* teamUiController, ShopUi::ShopController* shopController,
                          Infrastructure::PurchaseSystem::PurchaseOfferContainer* purchaseOfferContainer,
                          WidgetManager& widgetManager, const Infrastructure::MainUIProvider& mainUIProvider,
                          Infrastructure::AnalyticSender& analyticSender);

    void GoToPlay();
    void GoToTeam();
    void GoToShop();

    void Initialize() override;
    void Deinitialize() override;

private:
    void FollowShop();
    void UpdateNotifiers();
    Engine::Task<> ShowShopWidgetAsync();
    void OnPopupState(const Infrastructure::PopupBase& popup, Infrastructure::PopupState state);

    Infrastructure::PopupService& popupService_;
    const BottomPanelConfiguration& config_;
    TeamUiController* teamUiController_;
    ShopUi::ShopController* shopController_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer* purchaseOfferContainer_;
    WidgetManager& widgetManager_;
    BottomPanelBase& bottomPanel_;
    Infrastructure::AnalyticSender& analyticSender_;
    const std::map<std::string_view, void (BottomPanelController::*)()> actionMap_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::MainMenu
