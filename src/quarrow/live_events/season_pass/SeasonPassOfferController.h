// Sells the premium pass of the running season through the publisher's store. What was paid for reaches the
// player once, also when the game was closed in between: the store keeps a purchase until it is confirmed.
// Without a store, nothing is on sale.
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class IPublisherSdk;
class PopupService;
class SaveStorage;
class SystemsRegistryGlobal;
struct TNPurchasedProduct;
}  // namespace Infrastructure
namespace Features::Economy {
class LifeController;
class RewardApplyController;
}  // namespace Features::Economy

namespace Features::SeasonPass {

class SeasonPassManager;

class SeasonPassOfferController final : public Infrastructure::ISystemInitializable,
                                        public Infrastructure::ISystemDeinitializable {
public:
    SeasonPassOfferController(SeasonPassManager& manager, Infrastructure::IPublisherSdk& store,
                              Infrastructure::PopupService& popupService,
                              Infrastructure::SaveStorage& saveStorage,
                              Infrastructure::SystemsRegistryGlobal& systems,
                              Economy::RewardApplyController& rewardApplyController,
                              const Economy::LifeController& lifeController);

    bool IsOnSale() const;
    // The source is for analytics: where the player was.
    void OpenOfferPopup(std::string source);

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> EnterStoreAsync();
    Engine::Task<> OpenOfferPopupAsync(std::string source);
    Engine::Task<> BuyAsync(std::string source);
    Engine::Task<> DeliverWaitingAsync();
    Engine::Task<> DeliverAsync(Infrastructure::TNPurchasedProduct purchase);
    Engine::Task<> ShowRewardAsync();

    SeasonPassManager& manager_;
    Infrastructure::IPublisherSdk& store_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::SaveStorage& saveStorage_;
    Infrastructure::SystemsRegistryGlobal& systems_;
    Economy::RewardApplyController& rewardApplyController_;
    const Economy::LifeController& lifeController_;

    std::string price_;  // as the store writes it; empty while there is none
    bool isBuying_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::SeasonPass
