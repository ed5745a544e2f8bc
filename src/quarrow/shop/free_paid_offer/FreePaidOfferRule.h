// The rewards of the ladder's paid steps stand in its own table. Apart from FreePaidOfferService, which needs
// the container of offers.
#pragma once

#include "quarrow/shop/OfferRule.h"

namespace Infrastructure {
class ConfigProvider;
}

namespace Features::FreePaidOffer {

class FreePaidOfferConfig;

class FreePaidOfferRule final : public Infrastructure::PurchaseSystem::IOfferRule {
public:
    explicit FreePaidOfferRule(const Infrastructure::ConfigProvider& configProvider);

    std::optional<std::string> RewardJson(
        const Infrastructure::PurchaseSystem::InAppData& offer) const override;

private:
    const FreePaidOfferConfig& config_;
};

}  // namespace Features::FreePaidOffer
