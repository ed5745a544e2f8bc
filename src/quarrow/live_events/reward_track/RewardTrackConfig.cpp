#include "quarrow/live_events/reward_track/RewardTrackConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::RewardTrack {

std::vector<RewardTrackRewardData> RewardTrackConfig::GetRewards(int trackId) const {
    std::vector<RewardTrackRewardData> rewards;
    std::ranges::copy_if(data_.rewards, std::back_inserter(rewards),
                         [trackId](const RewardTrackRewardData& row) { return row.id == trackId; });
    std::ranges::sort(rewards, {}, &RewardTrackRewardData::stepNumber);
    return rewards;
}

void RewardTrackConfig::ReplaceData(std::string_view json) {
    auto check = [](const RewardTrackDataConfig& data) {
        if (data.targets.empty()) throw std::invalid_argument("a reward track needs something to collect");
    };
    data_ = Infrastructure::ReadFeatureTable(json, data_, &RewardTrackDataConfig::feature,
                                             &RewardTrackFeatureData::isEnabled, check);
}

}  // namespace Features::RewardTrack
