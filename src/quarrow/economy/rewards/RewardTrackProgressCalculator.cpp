#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"

#include <algorithm>
#include <limits>

namespace Features::RewardTrack {

namespace {

// A table may hold any number.
int AddClamped(int count, int added) {
    const int64_t sum = int64_t{count} + std::max(added, 0);
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
}

}  // namespace

RewardTrackProgressCalculator::RewardTrackProgressCalculator(const std::vector<int>& collectCounts) {
    int target = 0;
    for (int count : collectCounts) rewardTrackTargets_.push_back(target = AddClamped(target, count));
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
    const int end = AddClamped(itemCountOnStart, giveCount),
              count = static_cast<int>(rewardTrackTargets_.size());
    if (end <= itemCountOnStart) return;
    // Steps that take nothing are done together with the one before, at the foot with the first gain.
    for (int idx = itemCountOnStart > 0 ? GetCompletedSteps(itemCountOnStart) : 0; idx < count; ++idx) {
        const int before = TargetBefore(idx), target = TargetBefore(idx + 1) - before;
        if (before > end || (before == end && target > 0)) return;
        inputToFill.push_back({idx, std::max(itemCountOnStart - before, 0), std::min(end - before, target),
                               target, idx + 1 == count});
    }
}

int RewardTrackProgressCalculator::GetClampedOverflow(int itemCountOnStart, int giveCount) const {
    return std::max(AddClamped(itemCountOnStart, giveCount) - GetMax(), 0);
}

}  // namespace Features::RewardTrack
