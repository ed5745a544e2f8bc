// The super discount: a bundle for two days of each week, chosen by what the player has spent so far. Shows
// it in the menu and sells it; the shop has it too.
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
class WidgetManager;
}
namespace Infrastructure {
class ConfigProvider;
class PopupService;
class TimeCyclesService;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class PurchaseManager;
class PurchaseOfferContainer;
}  // namespace Infrastructure::PurchaseSystem

namespace Features::SuperDiscountUi {

class SkinConfiguration;
class SuperDiscountPopup;
struct SuperDiscountState;

class SuperDiscountUiController final : public Infrastructure::ISystemInitializable,
                                        public Infrastructure::ISystemDeinitializable,
                                        public Infrastructure::ISavable {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    using OpeningMethod = Infrastructure::PurchaseSystem::OpeningMethod;

    SuperDiscountUiController(const Infrastructure::ConfigProvider& configProvider,
                              Infrastructure::PopupService& popupService,
                              Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager,
                              Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                              Infrastructure::TimeCyclesService& timeCyclesService,
                              const Level::LevelService& levelService,
                              const Economy::RewardVisualDataService& rewardVisuals,
                              MainMenu::WidgetManager& widgetManager);
    ~SuperDiscountUiController() override;

    // `none` outside the sale, without a store, and when the player has bought it.
    OfferId CurrentInAppOfferId() const;
    // The source is for analytics. Nothing opens when there is no offer.
    Engine::Task<> ShowSuperDiscountPopupAsync(OpeningMethod openingMethod, std::string source);
    bool SuperDiscountPopupClosed() const;
    // In the menu, each time the player arrives.
    void ShowWidget();

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    void BeginSale();
    bool RefreshPopup();
    void ShowTimeRest();
    void RefreshWidget();
    Engine::Task<> ShowWidgetAsync();

    const SkinConfiguration& skins_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    const Level::LevelService& levelService_;
    const Economy::RewardVisualDataService& rewardVisuals_;
    MainMenu::WidgetManager& widgetManager_;

    SuperDiscountState* superDiscountState_ = nullptr;
    Engine::Ref<SuperDiscountPopup> superDiscountPopup_;
    OfferId offerId_{};  // that the popup sells
    OpeningMethod lastOfferOpeningMethod_{};
    std::string lastOfferSource_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::SuperDiscountUi
