// The pass's ladder of rewards: where the player stands on it, what there is to take, and the taking. Points
// are shown to the player some time after they were won; until then they are scheduled. The manager makes one
// for each run of the game.
#pragma once

#include <optional>
#include <vector>

#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"
#include "quarrow/live_events/season_pass/BonusBankState.h"
#include "quarrow/live_events/season_pass/SeasonPassState.h"

namespace Features::Economy {
class RewardApplyController;
}

namespace Features::SeasonPass {

class SeasonPassAnalytics;
using RewardTrack::RewardTrackStepData;

ENGINE_ENUM(SlotViewState, int32_t, None = 0, LockedByInApp = 1, LockedByInAppAndProgress = 2,
            LockedByProgress = 3, ReadyToClaim = 4, Claimed = 5,
            ReadyToClaimAds = 6);  // for an advertisement

class SeasonPassRewardController {
public:
    SeasonPassRewardController(const SeasonPassConfig& config, SeasonPassState& state,
                               Economy::RewardApplyController& rewardApplyController,
                               SeasonPassAnalytics& analytics);

    const std::vector<SeasonPassRewardData>& Rewards() const { return rewards_; }
    const BonusBankData& GetBonusBankData() const { return bonusBankData_; }

    // Whether points count that the player has not been shown yet.
    enum class Points : uint8_t { Shown, All };
    // The last step reached, -1 before the first.
    int GetCurrentStepIdx(Points points) const { return steps_.GetCompletedSteps(Count(points)) - 1; }
    // The step that so many points have begun; the last one, full, when all are done.
    RewardTrackStepData GetTargetStep(int points) const;
    RewardTrackStepData GetTargetStep(Points points) const { return GetTargetStep(Count(points)); }
    bool IsRewardTrackComplete(Points points) const { return Count(points) >= steps_.GetMax(); }
    BonusBankState GetBonusBank(Points points) const {
        return BonusBankState(bonusBankData_, Count(points) - steps_.GetMax());
    }

    // What the scheduled points do to each step that they touch.
    struct Progress {
        std::vector<RewardTrackStepData> main, bonusBank;
    };
    Progress PrepareProgress() const;

    SlotViewState GetSlotState(int stepIdx, SlotViewType slot) const;
    // Rewards up to that step that the player may take and has not taken.
    int GetReadyToClaimCount(int stepIdx) const;
    // Pays the reward of a step that is shown as reached. Nothing when it is not to be had.
    std::optional<Economy::ComplexReward> SetSlotClaimed(int stepIdx, SlotViewType slot);

    // At a season's end: pays what was reached and left behind.
    struct Unclaimed {
        std::vector<Economy::ComplexReward> rewards;
        std::optional<Economy::ComplexReward> bonusBank;
    };
    Unclaimed ForceApplyAllUnclaimedRewards();

private:
    int Count(Points points) const {
        return state_.collectedCount + (points == Points::All ? state_.scheduledCount : 0);
    }
    bool IsClaimed(int stepIdx, SlotViewType slot) const;

    const SeasonPassConfig& config_;
    // As they were when the game started: a ladder doesn't change under the player.
    const std::vector<SeasonPassRewardData> rewards_;
    const BonusBankData bonusBankData_;
    SeasonPassState& state_;
    Economy::RewardApplyController& rewardApplyController_;
    SeasonPassAnalytics& analytics_;
    RewardTrack::RewardTrackProgressCalculator steps_, bankSteps_;
};

}  // namespace Features::SeasonPass
