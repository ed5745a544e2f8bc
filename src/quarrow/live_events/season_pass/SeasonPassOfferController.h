// Shows the premium pass wherever it is offered, and what it brought when it was bought. PurchaseManager
// sells it as any other offer: its price and its reward stand in InAppConfig.
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/shop/OfferScreens.h"

namespace Infrastructure {
class PopupService;
}
namespace Infrastructure::PurchaseSystem {
class PurchaseManager;
class PurchaseOfferContainer;
}  // namespace Infrastructure::PurchaseSystem
namespace Features::Economy {
class LifeController;
}

namespace Features::SeasonPass {

class SeasonPassManager;
class SeasonPassPurchasePopup;

class SeasonPassOfferController final : public Infrastructure::ISystemInitializable,
                                        public Infrastructure::ISystemDeinitializable,
                                        public Infrastructure::PurchaseSystem::IOfferScreens {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    using OpeningMethod = Infrastructure::PurchaseSystem::OpeningMethod;

    SeasonPassOfferController(SeasonPassManager& manager,
                              Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager,
                              Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                              Infrastructure::PopupService& popupService,
                              const Economy::LifeController& lifeController);

    bool IsOnSale() const;

    OfferId Offer() const override { return OfferId::qw_season_pass_offer; }
    void OpenOffer(OpeningMethod openingMethod, std::string source) override;
    Engine::Task<> ShowBoughtAsync() override;

    void Initialize() override;
    void Deinitialize() override;

private:
    void ShowPrice();
    Engine::Task<> OpenOfferAsync(OpeningMethod openingMethod, std::string source);

    SeasonPassManager& manager_;
    Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    Infrastructure::PopupService& popupService_;
    const Economy::LifeController& lifeController_;
    Engine::Ref<SeasonPassPurchasePopup> purchasePopup_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::SeasonPass
