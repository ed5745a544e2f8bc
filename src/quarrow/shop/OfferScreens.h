// An offer that brings its own screens. The shop opens them where the player taps its row, and when it was bought.
#pragma once

#include <string>
#include <vector>

#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

class IOfferScreens {
public:
    virtual ~IOfferScreens() = default;
    virtual OfferId Offer() const = 0;
    // The player buys there.
    virtual void OpenOffer(OpeningMethod openingMethod, std::string source) = 0;
    // What tells the player that it was bought, one after another.
    virtual std::vector<Features::Economy::UnseenReward> Thanks(
        const Features::Economy::ComplexReward& reward) const = 0;
};

}  // namespace Infrastructure::PurchaseSystem
