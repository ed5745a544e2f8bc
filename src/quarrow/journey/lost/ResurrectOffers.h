// The shop's offers in the popup of the second chance. Who buys the season pass there plays on.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/LevelWords.h"
#include "quarrow/words/OfferWords.h"

namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class PopupService;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class PurchaseManager;
class PurchaseOfferContainer;
}  // namespace Infrastructure::PurchaseSystem
namespace Features::Economy {
struct ComplexReward;
}
namespace Features::SeasonPass {
class SeasonPassOfferController;
}
namespace Features::ShopUi {
class ShopController;
}

namespace Features::Level {

class ResurrectPopup;

class ResurrectOffers final : public Infrastructure::ISystemDeinitializable {
public:
    ResurrectOffers(const Infrastructure::ConfigProvider& configProvider,
                    ShopUi::ShopController& shopController,
                    const Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager,
                    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                    SeasonPass::SeasonPassOfferController* seasonPassOfferController,
                    const Infrastructure::PopupService& popupService,
                    Infrastructure::AnalyticSender& analyticSender);

    // Before it opens. `revive` hears what the season pass brought, and says whether the level goes on.
    void ShowIn(ResurrectPopup& popup, LoseReason reason,
                std::function<bool(const Economy::ComplexReward&)> revive);

    void Deinitialize() override;

private:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;

    void Refresh();
    // What ends, begins or was bought does so before the player's eyes.
    Engine::Task<> FollowAsync();
    // What is being paid for may bring a second chance: until the store has answered, nothing else is asked.
    Engine::Task<> WaitForStoreAsync();
    void HandlePurchase(OfferId id);

    const Infrastructure::ConfigProvider& configProvider_;
    ShopUi::ShopController& shopController_;
    const Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    SeasonPass::SeasonPassOfferController* seasonPassOfferController_;
    const Infrastructure::PopupService& popupService_;
    Infrastructure::AnalyticSender& analyticSender_;

    Engine::Ref<ResurrectPopup> popup_;
    std::function<bool(const Economy::ComplexReward&)> revive_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
