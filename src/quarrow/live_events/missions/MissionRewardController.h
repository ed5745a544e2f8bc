// The chests. Every mission that the player has ticked off gives points, and chests open at so many of them.
#pragma once

#include "quarrow/live_events/missions/MissionStages.h"

namespace Features::Economy {
class RewardApplyController;
struct ComplexReward;
}  // namespace Features::Economy

namespace Features::Missions {

class MissionRewardController {
public:
    MissionRewardController(const MissionConfig& config, const MissionStages& stages,
                            Economy::RewardApplyController& rewardApplyController)
        : config_(config), stages_(stages), rewardApplyController_(rewardApplyController) {}
    void SetState(MissionSaveState& state) { state_ = &state; }

    // Which chest was opened, and whether by the player.
    Engine::Event<int, bool> OnRewardApplied;

    int GetCurrentProgress() const { return CountPoints(true); }
    // The threshold that comes next, or has just been reached; at last the highest.
    int GetMaxProgress() const;
    int GetTargetRewardIndex() const;  // -1 without chests

    const std::vector<MissionReward>& Rewards() const { return config_.Rewards(); }
    bool IsRewardClaimed(int idx) const { return state_->IsRewardClaimed(idx); }
    // Ready to be opened.
    bool IsRewardUnclaimed(int idx) const;
    int GetUnclaimedRewardCount() const;
    int GetUnclaimedRewardLastIdx() const;  // -1 when there is none
    int GetClaimedRewardCount() const;
    bool AllRewardClaimed() const { return GetClaimedRewardCount() == Count(); }

    // Pays a chest that is ready, once.
    bool ClaimReward(int idx);
    // At the end of an event: what the player never ticked off counts as well.
    std::vector<Economy::ComplexReward> ForceApplyAllUnclaimedRewards();

private:
    int Count() const { return static_cast<int>(Rewards().size()); }
    int CountPoints(bool onlyClaimed) const;
    Economy::ComplexReward ApplyReward(int idx, bool isManualTap);

    const MissionConfig& config_;
    const MissionStages& stages_;
    Economy::RewardApplyController& rewardApplyController_;
    MissionSaveState* state_ = nullptr;
};

}  // namespace Features::Missions
