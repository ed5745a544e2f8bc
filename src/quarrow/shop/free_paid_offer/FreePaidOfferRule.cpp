#include "quarrow/shop/free_paid_offer/FreePaidOfferRule.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/shop/InAppConfig.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferConfig.h"

namespace Features::FreePaidOffer {

using namespace Infrastructure::PurchaseSystem;

FreePaidOfferRule::FreePaidOfferRule(const Infrastructure::ConfigProvider& configProvider)
    : config_(configProvider.Get<FreePaidOfferConfig>()) {}

std::optional<std::string> FreePaidOfferRule::RewardJson(const InAppData& offer) const {
    if (offer.group != OfferGroup::FreePaid) return std::nullopt;
    return config_.GetRewardJson(offer.id);
}

}  // namespace Features::FreePaidOffer
