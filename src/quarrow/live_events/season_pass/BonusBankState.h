// The bonus bank at a number of points beyond the pass's last step. Every full step of it adds some currency,
// which premium players receive when the season ends.
#pragma once

#include <algorithm>

#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/live_events/season_pass/SeasonPassConfig.h"

namespace Features::SeasonPass {

class BonusBankState {
public:
    BonusBankState(const BonusBankData& configData, int points)
        : configData_(configData), points_(std::max(points, 0)) {}

    static int StepCount(const BonusBankData& configData) {
        return configData.multiplier > 0 ? configData.targetCount / configData.multiplier : 0;
    }

    int GetCompletedSteps() const { return std::min(points_ / GetStepTargetCount(), StepCount(configData_)); }
    // Points in the step that is under way; a full bank takes no more.
    int GetStepCurrentValue() const {
        return GetRewardCount() < GetTargetCount() ? points_ % GetStepTargetCount() : GetStepTargetCount();
    }
    int GetStepTargetCount() const { return configData_.convertValue; }

    int GetPerStep() const { return configData_.multiplier; }
    // With every step full it is the whole sum, also where the steps don't add up to it.
    int GetRewardCount() const {
        int64_t sum = int64_t{configData_.multiplier} * (points_ / GetStepTargetCount());
        return static_cast<int>(std::min<int64_t>(sum, GetTargetCount()));
    }
    int GetTargetCount() const { return configData_.targetCount; }
    Economy::ComplexReward GetReward() const {
        return {.currencyOfferRewards = {{configData_.currencyType, GetRewardCount()}}};
    }

private:
    const BonusBankData& configData_;
    int points_;
};

}  // namespace Features::SeasonPass
