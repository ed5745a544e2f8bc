#include "quarrow/live_events/competition/CompetitionConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::Competition {

void CompetitionConfig::ReplaceData(std::string_view json) {
    auto check = [](const CompetitionDataConfig& data) {
        if (data.featureData.front().isMultiplierEnabled && data.multiplierData.empty())
            throw std::invalid_argument("wins in a row multiply the points, but no factor is given");
    };
    auto data = Infrastructure::ReadFeatureTable(json, configData_, &CompetitionDataConfig::featureData,
                                                 &CompetitionFeatureData::isEnabled, check);
    std::ranges::sort(data.rewardTracks, {}, &CompetitionRewardTrackData::stepNumber);
    configData_ = std::move(data);
}

}  // namespace Features::Competition
