// The ladder of free and paid gifts in the menu: its widget, its popup, and what a tap on a step does. Where
// there is no store, there is no ladder.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/widgets/Widget.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Economy {
class RewardApplyController;
}
namespace Features::Level {
class LevelService;
}
namespace Features::MainMenu {
class WidgetManager;
}
namespace Features::ShopUi {
class ShopController;
}
namespace Infrastructure {
class PopupService;
}
namespace Infrastructure::PurchaseSystem {
class PurchaseManager;
class PurchaseOfferContainer;
}  // namespace Infrastructure::PurchaseSystem

namespace Features::FreePaidOffer {

class FreePaidOfferPopup;
class FreePaidOfferService;

class FreePaidOfferWidget final : public MainMenu::Widget {
public:
    using Widget::Widget;
};
FreePaidOfferWidget& BuildFreePaidOfferWidget(Engine::SceneObject& widget);

class FreePaidOfferUiController final : public Infrastructure::ISystemInitializable,
                                        public Infrastructure::ISystemDeinitializable {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    using OpeningMethod = Infrastructure::PurchaseSystem::OpeningMethod;

    FreePaidOfferUiController(FreePaidOfferService& freePaidOfferService,
                              Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager,
                              Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                              Economy::RewardApplyController& rewardApplyController,
                              ShopUi::ShopController& shopController, Level::LevelService& levelService,
                              MainMenu::WidgetManager& widgetManager,
                              Infrastructure::PopupService& popupService);
    ~FreePaidOfferUiController() override;

    bool IsOfferActive() const;
    // The source is for analytics. Ends when the popup begins to open.
    Engine::Task<> OpenFreePaidOfferPopupAsync(OpeningMethod openingMethod, std::string source);
    void ClosePopup();

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> CreateWidgetAsync();
    void LookForLadder();
    void RefreshWidget();
    void HandleSecond(double timeRest);
    void TakeCurrentStep();
    void HandlePurchase(OfferId id);
    Engine::Task<> ShowBoughtAsync(OfferId id);

    FreePaidOfferService& freePaidOfferService_;
    Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    Economy::RewardApplyController& rewardApplyController_;
    ShopUi::ShopController& shopController_;
    Level::LevelService& levelService_;
    MainMenu::WidgetManager& widgetManager_;
    Infrastructure::PopupService& popupService_;

    Engine::Ref<MainMenu::Widget> widget_;
    Engine::Ref<FreePaidOfferPopup> popup_;
    OpeningMethod lastOfferOpeningMethod_ = OpeningMethod::Yourself;
    std::string lastOfferSource_;
    Engine::Subscriptions popupEvents_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::FreePaidOffer
