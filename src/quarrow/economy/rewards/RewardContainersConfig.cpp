#include "quarrow/economy/rewards/RewardContainersConfig.h"

#include "quarrow/economy/rewards/RewardUtils.h"

namespace Features::Economy {

std::optional<RewardContainersConfig::Container> RewardContainersConfig::TryGetRewardContainerReward(
    std::string_view containerId) const {
    auto row = std::ranges::find(Items(), containerId, &RewardContainerData::id);
    if (containerId.empty() || row == Items().end()) return std::nullopt;
    auto reward = RewardUtils::ConvertFromJson(row->rewardJson);
    if (!reward) return std::nullopt;
    return Container{row->iconName, *std::move(reward)};
}

void RewardContainersConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<RewardContainerDataConfig>(json);
}

}  // namespace Features::Economy
