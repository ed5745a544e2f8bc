#include "quarrow/live_events/season_pass/SeasonPassAnalytics.h"

#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/live_events/season_pass/SeasonPassRewardController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"

namespace Features::SeasonPass {

using Infrastructure::JsonUtils::CreateValue;
using Points = SeasonPassRewardController::Points;

namespace {

std::string TrackType(SlotViewType slot) {
    return CreateValue("track_type", slot == SlotViewType::InAppPremium ? "premium" : "free");
}

int CurrentStepNumber(const SeasonPassRewardController& track) {
    const int idx = track.GetCurrentStepIdx(Points::All);
    return idx < 0 ? 0 : track.Rewards()[static_cast<size_t>(idx)].stepNumber;
}

}  // namespace

void SeasonPassAnalytics::Send(std::string_view event, const SeasonPassState& state, int stepNumber,
                               std::string extra) {
    if (!extra.empty()) {
        extra.insert(0, "{");
        Infrastructure::JsonUtils::AppendLast(extra, '}', ',');
    }
    analytics_.SendEvent(event, {.tag = "Vovid Ivar",
                                 .number1 = state.startCountTimes,
                                 .number2 = stepNumber,
                                 .extra1 = extra,
                                 .extra2 = contextCreator_.GetMainContext()});
}

void SeasonPassAnalytics::SendAvailable(const SeasonPassState& state) {
    Send("season_pass_available", state);
}

void SeasonPassAnalytics::SendStatePopupOpen(SeasonPassState& state) {
    analytics_.TrackScreen("season_pass_state_popup");
    if (state.statePopupOpenCount++ == 0) Send("season_pass_first_opened", state);
}

void SeasonPassAnalytics::SendLevelUps(SeasonPassState& state, const SeasonPassRewardController& track) {
    SendLevelUps(state, track, SlotViewType::Free, state.sendAnalyticsIdxFree, state.sendAnalyticsIdxFreeAdd);
    if (state.isPremiumBought)
        SendLevelUps(state, track, SlotViewType::InAppPremium, state.sendAnalyticsIdxPrem,
                     state.sendAnalyticsIdxPremAdd);
}

void SeasonPassAnalytics::SendLevelUps(const SeasonPassState& state, const SeasonPassRewardController& track,
                                       SlotViewType slot, int& reportedIdx, int& reportedBankIdx) {
    const int perBankStep = track.GetBonusBank(Points::All).GetPerStep();
    auto send = [&](int stepNumber, int bankStepNumber) {
        const bool isBonus = bankStepNumber > 0;
        Send("season_pass_level_up", state, stepNumber,
             TrackType(slot) + CreateValue("step", isBonus ? "bonus" : "main") +
                 CreateValue("bonus_number", bankStepNumber) +
                 CreateValue("coins", std::to_string(isBonus ? perBankStep : 0)));
    };
    // By number, also those between two rows; the first one counts as reached from the beginning.
    auto numberOf = [&track](int idx) { return track.Rewards()[static_cast<size_t>(idx)].stepNumber; };
    if (const int current = std::max(track.GetCurrentStepIdx(Points::All), 0); reportedIdx < current) {
        for (int number = reportedIdx < 0 ? 0 : numberOf(reportedIdx) + 1; number <= numberOf(current);
             ++number)
            send(number, 0);
        reportedIdx = current;
    }
    for (const int bankSteps = track.GetBonusBank(Points::All).GetCompletedSteps();
         reportedBankIdx + 1 < bankSteps;) {
        const int number = ++reportedBankIdx + 1;
        send(CurrentStepNumber(track) + number, number);
    }
}

void SeasonPassAnalytics::SendPremiumPurchased(const SeasonPassState& state,
                                               const SeasonPassRewardController& track) {
    Send("season_pass_purchased", state, CurrentStepNumber(track), TrackType(SlotViewType::InAppPremium));
}

void SeasonPassAnalytics::SendSeasonFinished(const SeasonPassState& state,
                                             const SeasonPassRewardController& track) {
    const int coins = track.GetBonusBank(Points::All).GetRewardCount();
    Send("season_pass_finished", state, CurrentStepNumber(track),
         CreateValue("track_type", state.isPremiumBought ? R"(["free","premium"])" : R"(["free"])", false) +
             CreateValue("coins", std::to_string(coins)));
}

void SeasonPassAnalytics::SendRewardClaimed(const SeasonPassState& state, int stepNumber, SlotViewType slot,
                                            const Economy::ComplexReward& reward) {
    const std::string contents = Economy::AnalyticsRewardJsonCreator::CreateJson(
        rewardApplyController_.GetRewardDataIncludeContainer(reward));
    Send("season_pass_reward_claimed", state, stepNumber,
         CreateValue("reward", contents, false) + TrackType(slot));
}

}  // namespace Features::SeasonPass
