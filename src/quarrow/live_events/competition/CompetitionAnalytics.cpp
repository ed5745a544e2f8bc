#include "quarrow/live_events/competition/CompetitionAnalytics.h"

#include "engine/base/Log.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionState.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"

namespace Features::Competition {

using namespace Infrastructure::JsonUtils;

namespace {

std::string GetStartDateJson(const CompetitionState& state) {
    return CreateValue("competition_global_start_date", state.startDate.ToIso8601().substr(0, 10));
}
std::string GetLeagueJson(const CompetitionState& state) {
    return CreateValue("league", state.league);
}

std::string ObjectOf(std::initializer_list<std::string> fragments) {
    std::string json = "{";
    for (const std::string& fragment : fragments) json += fragment;
    AppendLast(json, '}', ',');
    return json;
}

}  // namespace

void CompetitionAnalytics::Send(std::string_view event, const CompetitionState& state, int number2,
                                int number3, const std::string& extra1, const std::string& extra2) const {
    sender_.SendEvent(event, {.number1 = state.startCountTimes,
                              .number2 = number2,
                              .number3 = number3,
                              .extra1 = extra1,
                              .extra2 = extra2});
    if (config_.Feature().isDebugLog) {
        Engine::Log::Info("[Competition] Track: {}. StartCountTimes {}; {}; {}; {}", event,
                          state.startCountTimes, number2, number3, extra1);
    }
}

void CompetitionAnalytics::SendCompetitionAvailable(const CompetitionState& state) const {
    const std::string start[] = {GetStartDateJson(state)};
    Send("competition_available", state, 0, 0, {}, contextCreator_.GetMainContext(start));
}

void CompetitionAnalytics::SendStartPopupAvailable(const CompetitionState& state) const {
    const std::string start[] = {GetStartDateJson(state)};
    Send("competition_popup_available", state, 0, 0, {}, contextCreator_.GetMainContext(start));
}

void CompetitionAnalytics::SendCompetitionStarted(const CompetitionState& state, int players) const {
    const std::string race[] = {GetLeagueJson(state), GetStartDateJson(state)};
    Send("competition_started", state, state.division, players, contextCreator_.GetMainContext(race));
}

void CompetitionAnalytics::SendCompetitionRewardAvailable(const CompetitionState& state,
                                                          const Economy::ComplexReward& reward,
                                                          int stepNumber) const {
    SendReward("competition_reward_available", state, reward, stepNumber);
}
void CompetitionAnalytics::SendCompetitionRewardClaimed(const CompetitionState& state,
                                                        const Economy::ComplexReward& reward,
                                                        int stepNumber) const {
    SendReward("competition_reward_claimed", state, reward, stepNumber);
}

void CompetitionAnalytics::SendReward(std::string_view event, const CompetitionState& state,
                                      const Economy::ComplexReward& reward, int stepNumber) const {
    const bool isRewardTrack = stepNumber > 0;
    const std::string rewardJson = Economy::AnalyticsRewardJsonCreator::CreateJson(
        rewardApplyController_.GetRewardDataIncludeContainer(reward));
    Send(event, state, isRewardTrack ? stepNumber : 1, 0,
         ObjectOf({CreateValue("score", state.collectedCount + state.scheduledCount),
                   CreateValue("reward", rewardJson, false),
                   CreateValue("type", isRewardTrack ? "client" : "server"), GetLeagueJson(state),
                   CreateValue("division", state.division), GetStartDateJson(state)}),
         contextCreator_.GetMainContext());
}

void CompetitionAnalytics::SendCompetitionFinished(const CompetitionState& state, int players, int place,
                                                   int score) const {
    Send("competition_finished", state, state.division, 0,
         ObjectOf({CreateValue("place", place), CreateValue("score", score), CreateValue("players", players),
                   GetLeagueJson(state), GetStartDateJson(state)}),
         contextCreator_.GetMainContext());
}

}  // namespace Features::Competition
