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
    auto data = Infrastructure::ReadFeatureTable(json, data_, &RewardTrackDataConfig::feature);
    if (data.targets.empty()) throw std::invalid_argument("a reward track needs something to collect");
    data_ = std::move(data);
}

}  // namespace Features::RewardTrack
