// The arithmetic of every ladder of rewards: each step takes so many points on top of the one before. Tells
// in which step a count lies, and splits a gain into the steps that it touches, for their rewards and for the
// show. It knows steps by their place in the ladder; what they pay stands in the feature's own rows.
#pragma once

#include <optional>
#include <vector>

namespace Features::RewardTrack {

// What a gain did to one step. The counts are the step's own.
struct RewardTrackStepData {
    int configIdx = 0;
    int collectedCountOnStart = 0;
    int collectedCountOnEnd = 0;
    int targetCountByConfig = 0;
    bool isLast = false;

    bool CanGiveReward() const { return collectedCountOnEnd == targetCountByConfig; }
    bool operator==(const RewardTrackStepData&) const = default;
};

// How full a step is. One that takes nothing is full.
inline float ShareOfStep(int count, int target) {
    return target > 0 ? static_cast<float>(count) / static_cast<float>(target) : 1;
}

class RewardTrackProgressCalculator {
public:
    RewardTrackProgressCalculator() = default;
    // What each step takes, in their order.
    explicit RewardTrackProgressCalculator(const std::vector<int>& collectCounts);

    // The end of the ladder; 0 without steps.
    int GetMax() const { return TargetBefore(static_cast<int>(rewardTrackTargets_.size())); }
    int GetCompletedSteps(int itemCount) const;
    // The step that is under way; none once all are done. A count right at a step's end lies in the next.
    std::optional<RewardTrackStepData> TryGetCurrentStep(int itemCount) const;

    // Replaces the list. A gain beyond the end is dropped; GetClampedOverflow tells how much.
    void CalculateCollectedProgress(std::vector<RewardTrackStepData>& inputToFill, int itemCountOnStart,
                                    int giveCount) const;
    int GetClampedOverflow(int itemCountOnStart, int giveCount) const;

private:
    int TargetBefore(int idx) const {
        return idx == 0 ? 0 : rewardTrackTargets_[static_cast<size_t>(idx) - 1];
    }

    std::vector<int> rewardTrackTargets_;  // the count at which each step is done
};

}  // namespace Features::RewardTrack
