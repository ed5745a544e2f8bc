// What a kind of offer decides about its own offers: PurchaseOfferContainer asks every rule in the scope. A
// rule must not need the container.
#pragma once

#include <optional>
#include <string>

#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

struct InAppData;

// An offer that stands in the place of a dearer one for a while.
struct OfferSale {
    OfferId usualOffer{};
    int percent = 0;
    double timeRest = 0;  // seconds
};

class IOfferRule {
public:
    virtual ~IOfferRule() = default;
    // An offer is for sale while no rule objects.
    virtual bool IsForSale(OfferId) const { return true; }
    virtual std::optional<OfferSale> SaleOf(OfferId) const { return std::nullopt; }
    // What was paid for waits in the store while a rule says no, and is delivered as soon as none does.
    virtual bool CanReceive(OfferId) const { return true; }
    // Whether this feature hands out the season's premium pass. An offer with a pass that nobody hands out is neither
    // sold nor taken from the store.
    virtual bool GivesSeasonPass() const { return false; }
    // Of an offer whose reward stands in a table of its own. Asked when the game starts.
    virtual std::optional<std::string> RewardJson(const InAppData&) const { return std::nullopt; }
};

}  // namespace Infrastructure::PurchaseSystem
