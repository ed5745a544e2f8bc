// Buys offers in the publisher's store. What was paid for reaches the player exactly once, whatever happens
// in between: first the player has it, then the save file knows, then the store may forget the purchase.
// Until then the store tells of it again at every start.
#pragma once

#include <set>
#include <string>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Social {
class AnalyticsContextCreator;
}
namespace Infrastructure {
class AnalyticSender;
class IPublisherSdk;
class SaveStorage;
class SystemsRegistryGlobal;
class TNBillingError;
struct TNPurchasedProduct;
}  // namespace Infrastructure

namespace Infrastructure::PurchaseSystem {

class PurchaseOfferContainer;
struct InAppData;
struct InAppInProgress;

class PurchaseManager final : public ISystemInitializableAsync, public ISystemDeinitializable {
public:
    PurchaseManager(IPublisherSdk& store, PurchaseOfferContainer& purchaseOfferContainer,
                    SaveStorage& saveStorage, SystemsRegistryGlobal& systems, AnalyticSender& analyticSender,
                    const Features::Social::AnalyticsContextCreator& analyticsContextCreator);

    // False where there is no store at all. One that can't be reached now is there.
    bool HasStore() const { return hasStore_; }
    // The store has told the player why, but for a missing connection.
    Engine::Event<PurchaseResult> OnPurchaseFailed;

    // An offer for an advertisement is given at once: the caller has shown it.
    void InitiatePurchase(OfferId id, OpeningMethod openingMethod, std::string source);
    // Delivers what was paid for and not received, now and whenever the store tells of it: once every feature
    // is there to take its part of a reward.
    void ExecutePostInitialize();

    // Asks the store for its prices.
    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;

    // The events "shop", "iap_offer", "iap_attempt" and "iap_result".
    void Track(const char* event, OfferId id, OpeningMethod openingMethod, const std::string& source,
               int result = 0);

private:
    Engine::Task<> BuyAsync(InAppData offer, OpeningMethod openingMethod, std::string source);
    void HandleFailure(const InAppInProgress& purchase, const TNBillingError& error);
    Engine::Task<> DeliverWaitingAsync();
    Engine::Task<> DeliverAsync(TNPurchasedProduct purchase);
    void Give(const InAppData& offer, const TNPurchasedProduct& purchase);

    IPublisherSdk& store_;
    PurchaseOfferContainer& purchaseOfferContainer_;
    SaveStorage& saveStorage_;
    SystemsRegistryGlobal& systems_;
    AnalyticSender& analyticSender_;
    const Features::Social::AnalyticsContextCreator& analyticsContextCreator_;

    bool hasStore_ = false;
    bool isBuying_ = false;
    // An answer of the store may be older than the confirmation of a purchase in it.
    std::set<std::string> confirmed_;
    Engine::Subscription storeNews_;
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure::PurchaseSystem
