#include "quarrow/live_events/lava_quest/LavaQuestConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::LavaQuest {

const LavaQuestRewardData* LavaQuestConfig::FindReward(int chainId) const {
    auto found = std::ranges::find(data_.rewards, chainId, &LavaQuestRewardData::id);
    return found == data_.rewards.end() ? nullptr : &*found;
}

std::vector<LavaQuestStepData> LavaQuestConfig::GetSteps(int chainId) const {
    std::vector<LavaQuestStepData> steps;
    std::ranges::copy_if(data_.steps, std::back_inserter(steps),
                         [chainId](const LavaQuestStepData& row) { return row.id == chainId; });
    std::ranges::sort(steps, {}, &LavaQuestStepData::stepIdx);
    return steps;
}

void LavaQuestConfig::ReplaceData(std::string_view json) {
    auto check = [](const LavaQuestDataConfig& data) {
        LavaQuestConfig config;
        config.data_ = data;
        auto isPlayable = [&config](const LavaQuestChainData& chain) {
            const auto steps = config.GetSteps(chain.id);
            return !steps.empty() && steps.back().stepIdx > 0 && config.FindReward(chain.id);
        };
        if (config.Chain().empty() || !std::ranges::all_of(config.Chain(), isPlayable))
            throw std::invalid_argument("each chain of the lava quest needs steps and a reward");
    };
    data_ = Infrastructure::ReadFeatureTable(json, data_, &LavaQuestDataConfig::feature,
                                             &LavaQuestFeatureData::isFeatureEnabled, check);
}

}  // namespace Features::LavaQuest
