// Shows the premium pass wherever it is offered, and what it brought when it was bought. PurchaseManager
// sells it as any other offer: its price and its reward stand in InAppConfig.
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/shop/OfferScreens.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class PopupService;
}
namespace Infrastructure::PurchaseSystem {
class PurchaseManager;
class PurchaseOfferContainer;
}  // namespace Infrastructure::PurchaseSystem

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
                              Infrastructure::PopupService& popupService);

    bool IsOnSale() const;

    // Why the level was lost that waits for the player's answer, if one does. The pass brings a second chance.
    void SetLoseReason(Level::LoseReason reason) { loseReason_ = reason; }
    // "+30 more time now", for where the pass is offered; nothing when it is no help.
    std::string SecondChanceText() const;

    OfferId Offer() const override { return OfferId::qw_season_pass_offer; }
    void OpenOffer(OpeningMethod openingMethod, std::string source) override;
    std::vector<Economy::UnseenReward> Thanks(const Economy::ComplexReward& reward) const override;

    void Initialize() override;
    void Deinitialize() override;

private:
    void ShowPrice();
    std::string SecondChanceText(std::string_view lifeKey, std::string_view timeKey) const;
    Engine::Task<> OpenOfferAsync(OpeningMethod openingMethod, std::string source);

    SeasonPassManager& manager_;
    Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    Infrastructure::PopupService& popupService_;
    Engine::Ref<SeasonPassPurchasePopup> purchasePopup_;
    Level::LoseReason loseReason_{};
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::SeasonPass
