#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"

#include <algorithm>
#include <numeric>

namespace Features::RewardTrack {

RewardTrackProgressCalculator::RewardTrackProgressCalculator(const std::vector<int>& collectCounts)
    : rewardTrackTargets_(collectCounts.size()) {
    std::partial_sum(collectCounts.begin(), collectCounts.end(), rewardTrackTargets_.begin());
}

int RewardTrackProgressCalculator::GetCompletedSteps(int itemCount) const {
    return static_cast<int>(std::ranges::upper_bound(rewardTrackTargets_, itemCount) -
                            rewardTrackTargets_.begin());
}

std::optional<RewardTrackStepData> RewardTrackProgressCalculator::TryGetCurrentStep(int itemCount) const {
    const int idx = GetCompletedSteps(itemCount), count = static_cast<int>(rewardTrackTargets_.size());
    if (idx >= count) return {};
    const int inStep = itemCount - TargetBefore(idx);
    return RewardTrackStepData{idx, inStep, inStep, TargetBefore(idx + 1) - TargetBefore(idx),
                               idx + 1 == count};
}

void RewardTrackProgressCalculator::CalculateCollectedProgress(std::vector<RewardTrackStepData>& inputToFill,
                                                               int itemCountOnStart, int giveCount) const {
    inputToFill.clear();
    const int end = itemCountOnStart + giveCount;
    for (int from = itemCountOnStart; from < end;) {
        std::optional<RewardTrackStepData> step = TryGetCurrentStep(from);
        if (!step) return;
        from += step->targetCountByConfig - step->collectedCountOnStart;
        step->collectedCountOnEnd = step->targetCountByConfig - std::max(from - end, 0);
        inputToFill.push_back(*step);
    }
}

int RewardTrackProgressCalculator::GetClampedOverflow(int itemCountOnStart, int giveCount) const {
    return std::max(itemCountOnStart + giveCount - GetMax(), 0);
}

}  // namespace Features::RewardTrack
