// An offer that brings its own screens. The shop opens them where the player taps its row, and lets them show
// what it brought.
#pragma once

#include <string>

#include "engine/tasks/Task.h"
#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

class IOfferScreens {
public:
    virtual ~IOfferScreens() = default;
    virtual OfferId Offer() const = 0;
    // The player buys there.
    virtual void OpenOffer(OpeningMethod openingMethod, std::string source) = 0;
    // Ends when the player has seen it.
    virtual Engine::Task<> ShowBoughtAsync() = 0;
};

}  // namespace Infrastructure::PurchaseSystem
