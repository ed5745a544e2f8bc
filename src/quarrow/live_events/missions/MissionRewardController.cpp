#include "quarrow/live_events/missions/MissionRewardController.h"

#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/wallet/Reason.h"

namespace Features::Missions {

int MissionRewardController::CountPoints(bool onlyClaimed) const {
    int points = 0;
    for (const Mission& mission : stages_.All()) {
        if (!mission.IsCompleted()) continue;
        if (!onlyClaimed || state_->IsSlotClaimed(mission.stageNumber, mission.missionIndex))
            points += mission.reward;
    }
    return points;
}

int MissionRewardController::GetTargetRewardIndex() const {
    const int points = GetCurrentProgress();
    auto next =
        std::ranges::find_if(Rewards(), [&](const MissionReward& row) { return row.targetCount >= points; });
    return std::min(static_cast<int>(next - Rewards().begin()), Count() - 1);
}

int MissionRewardController::GetMaxProgress() const {
    const int idx = GetTargetRewardIndex();
    return idx < 0 ? 0 : Rewards()[static_cast<size_t>(idx)].targetCount;
}

bool MissionRewardController::IsRewardUnclaimed(int idx) const {
    return idx >= 0 && idx < Count() && !IsRewardClaimed(idx) &&
           GetCurrentProgress() >= Rewards()[static_cast<size_t>(idx)].targetCount;
}

int MissionRewardController::GetUnclaimedRewardCount() const {
    int count = 0;
    for (int i = 0; i < Count(); ++i) count += IsRewardUnclaimed(i);
    return count;
}

int MissionRewardController::GetUnclaimedRewardLastIdx() const {
    int idx = Count() - 1;
    while (idx >= 0 && !IsRewardUnclaimed(idx)) --idx;
    return idx;
}

int MissionRewardController::GetClaimedRewardCount() const {
    int count = 0;
    for (int i = 0; i < Count(); ++i) count += IsRewardClaimed(i);
    return count;
}

bool MissionRewardController::ClaimReward(int idx) {
    if (!IsRewardUnclaimed(idx)) return false;
    ApplyReward(idx, true);
    return true;
}

std::vector<Economy::ComplexReward> MissionRewardController::ForceApplyAllUnclaimedRewards() {
    std::vector<Economy::ComplexReward> rewards;
    const int points = CountPoints(false);
    for (int i = 0; i < Count(); ++i) {
        if (IsRewardClaimed(i) || points < Rewards()[static_cast<size_t>(i)].targetCount) continue;
        rewards.push_back(ApplyReward(i, false));
    }
    return rewards;
}

// A chest without content opens all the same, and gives nothing.
Economy::ComplexReward MissionRewardController::ApplyReward(int idx, bool isManualTap) {
    auto reward = Economy::RewardUtils::ConvertFromJson(Rewards()[static_cast<size_t>(idx)].rewardJson)
                      .value_or(Economy::ComplexReward());
    state_->SetRewardClaimed(idx);
    rewardApplyController_.ApplyComplexReward(reward, Economy::Reason::In::MissionReward);
    OnRewardApplied.Raise(idx, isManualTap);
    return reward;
}

}  // namespace Features::Missions
