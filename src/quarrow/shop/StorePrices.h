// The offers' prices in the player's own currency. The phone's store is asked for them when the game starts, and
// again until it answers. Nothing waits for that: meanwhile the offers say that there is no connection.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/publisher_sdk/StoreRecords.h"
#include "quarrow/words/OfferWords.h"

namespace Engine {
class UiSystem;
}
namespace Infrastructure {
class AnalyticSender;
class IPublisherSdk;
}  // namespace Infrastructure

namespace Infrastructure::PurchaseSystem {

class PurchaseOfferContainer;

class StorePrices final : public ISystemInitializable, public ISystemDeinitializable {
public:
    StorePrices(IPublisherSdk& store, const Engine::UiSystem& ui, PurchaseOfferContainer& offers,
                AnalyticSender& analyticSender);

    // For a made-up discount; no screen shows one yet.
    std::string GetLocalizedFakePrice(OfferId id, int discountPercent) const;

    // After PurchaseManager, which waits until it is known whether there is a store.
    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> AskAsync();
    void Take(std::vector<TNProduct> products, const std::vector<TNProductInfo>& asked);

    IPublisherSdk& store_;
    const Engine::UiSystem& ui_;
    PurchaseOfferContainer& offers_;
    AnalyticSender& analyticSender_;

    std::optional<std::vector<TNProduct>> products_;  // that the store knows, once it has told
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure::PurchaseSystem
