#include "quarrow/live_events/season_pass/SeasonPassRewardController.h"

#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/wallet/Reason.h"
#include "quarrow/live_events/season_pass/SeasonPassAnalytics.h"

namespace Features::SeasonPass {

using RewardTrack::RewardTrackProgressCalculator;

namespace {

std::vector<int> CollectCounts(const std::vector<SeasonPassRewardData>& rewards) {
    std::vector<int> counts;
    for (const SeasonPassRewardData& step : rewards) counts.push_back(step.collectCount);
    return counts;
}

}  // namespace

SeasonPassRewardController::SeasonPassRewardController(const SeasonPassConfig& config, SeasonPassState& state,
                                                       Economy::RewardApplyController& rewardApplyController,
                                                       SeasonPassAnalytics& analytics)
    : config_(config),
      rewards_(config.Rewards()),
      bonusBankData_(config.BonusBank()),
      state_(state),
      rewardApplyController_(rewardApplyController),
      analytics_(analytics),
      steps_(CollectCounts(rewards_)),
      bankSteps_(std::vector<int>(static_cast<size_t>(BonusBankState::StepCount(bonusBankData_)),
                                  bonusBankData_.convertValue)) {}

// ---- Where the player stands

RewardTrackStepData SeasonPassRewardController::GetTargetStep(int points) const {
    if (auto step = steps_.TryGetCurrentStep(points)) return *step;
    const int last = static_cast<int>(rewards_.size()) - 1, count = rewards_.back().collectCount;
    return {last, count, count, count, true};
}

SeasonPassRewardController::Progress SeasonPassRewardController::PrepareProgress() const {
    Progress progress;
    const int start = state_.collectedCount, gain = state_.scheduledCount;
    steps_.CalculateCollectedProgress(progress.main, start, gain);
    const int bankStart = std::max(start - steps_.GetMax(), 0);
    const int bankEnd = std::max(start + gain - steps_.GetMax(), 0);
    bankSteps_.CalculateCollectedProgress(progress.bonusBank, bankStart, bankEnd - bankStart);
    return progress;
}

// ---- Rewards

bool SeasonPassRewardController::IsClaimed(int stepIdx, SlotViewType slot) const {
    auto record = std::ranges::find(state_.slots, stepIdx, &SlotClaimState::idx);
    return record != state_.slots.end() && record->IsClaimed(slot);
}

SlotViewState SeasonPassRewardController::GetSlotState(int stepIdx, SlotViewType slot) const {
    using enum SlotViewState;
    const bool isReached = stepIdx <= GetCurrentStepIdx(Points::Shown);
    if (IsClaimed(stepIdx, slot)) return Claimed;
    if (slot == SlotViewType::InAppPremium && !state_.isPremiumBought)
        return isReached ? LockedByInApp : LockedByInAppAndProgress;
    if (!isReached) return LockedByProgress;
    return config_.Feature().isAdsOnFreeRewards && !state_.isPremiumBought ? ReadyToClaimAds : ReadyToClaim;
}

int SeasonPassRewardController::GetReadyToClaimCount(int stepIdx) const {
    int count = 0;
    for (int i = 0; i <= stepIdx; ++i) {
        count += !IsClaimed(i, SlotViewType::Free);
        count += state_.isPremiumBought && !IsClaimed(i, SlotViewType::InAppPremium);
    }
    return count;
}

std::optional<Economy::ComplexReward> SeasonPassRewardController::SetSlotClaimed(int stepIdx,
                                                                                 SlotViewType slot) {
    if (stepIdx < 0 || stepIdx >= static_cast<int>(rewards_.size())) {
        Engine::Log::Error("[SeasonPass] Invalid step idx: {} for viewType: {}", stepIdx,
                           Engine::EnumName(slot));
        return {};
    }
    const SlotViewState state = GetSlotState(stepIdx, slot);
    if (state != SlotViewState::ReadyToClaim && state != SlotViewState::ReadyToClaimAds) return {};

    auto record = std::ranges::find(state_.slots, stepIdx, &SlotClaimState::idx);
    if (record == state_.slots.end()) record = state_.slots.insert(record, {.idx = stepIdx});
    record->SetClaimed(slot);
    const SeasonPassRewardData& step = rewards_[static_cast<size_t>(stepIdx)];
    auto reward = Economy::RewardUtils::ConvertFromJson(slot == SlotViewType::Free ? step.rewardJson
                                                                                   : step.premiumRewardJson);
    if (!reward) return {};
    rewardApplyController_.ApplyComplexReward(*reward, Economy::Reason::In::SeasonPass);
    analytics_.SendRewardClaimed(state_, step.stepNumber, slot, *reward);
    return reward;
}

SeasonPassRewardController::Unclaimed SeasonPassRewardController::ForceApplyAllUnclaimedRewards() {
    Unclaimed unclaimed;
    const int reached = GetCurrentStepIdx(Points::Shown);
    for (int i = 0; i <= reached; ++i) {
        for (SlotViewType slot : Engine::EnumValues<SlotViewType>()) {
            if (auto reward = SetSlotClaimed(i, slot)) unclaimed.rewards.push_back(std::move(*reward));
        }
    }
    const BonusBankState bank = GetBonusBank(Points::Shown);
    if (state_.isPremiumBought && bank.GetRewardCount() > 0) {
        unclaimed.bonusBank = bank.GetReward();
        rewardApplyController_.ApplyComplexReward(*unclaimed.bonusBank, Economy::Reason::In::SeasonPass);
    }
    return unclaimed;
}

}  // namespace Features::SeasonPass
