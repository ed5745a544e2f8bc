#include "quarrow/shop/free_paid_offer/FreePaidOfferConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::FreePaidOffer {

void FreePaidOfferConfig::ReplaceData(std::string_view json) {
    auto check = [](const FreePaidOfferDataConfig& data) {
        if (data.presets.empty()) throw std::invalid_argument("the free and paid offer needs a preset");
    };
    data_ = Infrastructure::ReadFeatureTable(json, data_, &FreePaidOfferDataConfig::feature,
                                             &FreePaidOfferFeatureData::isFeatureEnabled, check);
}

void FreePaidOfferConfig::Initialize() {
    rewardsData_.clear();
    for (const FreePaidOfferRewardData& step : data_.rewards) rewardsData_[step.presetId].push_back(step);
}

std::string FreePaidOfferConfig::GetRewardJson(OfferId id) const {
    auto step = std::ranges::find(data_.rewards, id, &FreePaidOfferRewardData::InAppOfferId);
    return step == data_.rewards.end() ? std::string() : step->rewardJson;
}

const std::vector<FreePaidOfferRewardData>& FreePaidOfferConfig::GetRewardsData(int presetId) const {
    static const std::vector<FreePaidOfferRewardData> None;
    auto found = rewardsData_.find(presetId);
    return found == rewardsData_.end() ? None : found->second;
}

}  // namespace Features::FreePaidOffer
