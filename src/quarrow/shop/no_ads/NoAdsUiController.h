// Sells the game without advertisements: from its widget in the menu, and wherever else it is offered.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Economy {
class RewardVisualDataService;
}
namespace Features::Level {
class LevelService;
}
namespace Features::MainMenu {
class Widget;
class WidgetManager;
}  // namespace Features::MainMenu
namespace Infrastructure {
class Advertisement;
class PopupService;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class NoAdsSaleController;
class PurchaseManager;
class PurchaseOfferContainer;
}  // namespace Infrastructure::PurchaseSystem

namespace Features::NoAdsUi {

class NoAdsPurchasePopup;

class NoAdsUiController final : public Infrastructure::ISystemInitializable,
                                public Infrastructure::ISystemDeinitializable {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    using OpeningMethod = Infrastructure::PurchaseSystem::OpeningMethod;

    NoAdsUiController(Infrastructure::PopupService& popupService,
                      Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager,
                      Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                      Infrastructure::PurchaseSystem::NoAdsSaleController& noAdsSaleController,
                      const Infrastructure::Advertisement& advertisement,
                      const Level::LevelService& levelService,
                      const Economy::RewardVisualDataService& rewardVisuals,
                      MainMenu::WidgetManager& widgetManager);
    ~NoAdsUiController() override;

    // The player has it, is too new for it, or there is no store.
    bool NoAdsShowBlocked() const;
    // The source is for analytics. A sale that waits for it begins.
    Engine::Task<> ShowPurchasePopupAsync(OpeningMethod openingMethod, std::string source);
    bool PurchasePopupClosed() const;
    // In the menu, each time the player arrives.
    void ShowWidget();

    void Initialize() override;
    void Deinitialize() override;

private:
    void RefreshPopup();
    Engine::Task<> ShowWidgetAsync();
    void HandlePurchase(OfferId id);

    Infrastructure::PopupService& popupService_;
    Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    Infrastructure::PurchaseSystem::NoAdsSaleController& noAdsSaleController_;
    const Infrastructure::Advertisement& advertisement_;
    const Level::LevelService& levelService_;
    const Economy::RewardVisualDataService& rewardVisuals_;
    MainMenu::WidgetManager& widgetManager_;

    Engine::Ref<NoAdsPurchasePopup> noAdsPurchasePopup_;
    OfferId offerId_{};  // that the popup sells now
    OpeningMethod lastNoAdsOpeningMethod_{};
    std::string lastNoAdsSource_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::NoAdsUi
