// What a kind of offer has to say about its own: PurchaseOfferContainer asks every rule in the scope. A rule
// must not need the container.
#pragma once

#include <optional>
#include <string>

#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

struct InAppData;

class IOfferRule {
public:
    virtual ~IOfferRule() = default;
    // An offer is for sale while no rule objects.
    virtual bool IsForSale(OfferId) const { return true; }
    // What was paid for waits in the store while a rule says no; the rule's feature then calls
    // PurchaseManager::DeliverWaiting when it has changed its mind.
    virtual bool CanReceive(OfferId) const { return true; }
    // Of an offer whose reward stands in a table of its own. Asked when the game starts.
    virtual std::optional<std::string> RewardJson(const InAppData&) const { return std::nullopt; }
};

}  // namespace Infrastructure::PurchaseSystem
