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

void CompetitionAnalytics::Send(const CompetitionState& state, const Event& event) const {
    sender_.SendEvent(event.name, {.number1 = state.startCountTimes,
                                   .number2 = event.number2,
                                   .number3 = event.number3,
                                   .extra1 = event.extra1,
                                   .extra2 = event.extra2});
    if (config_.Feature().isDebugLog)
        Engine::Log::Info("[Competition] Track: {}. StartCountTimes {}{}", event.name, state.startCountTimes,
                          event.debugInfo);
}

void CompetitionAnalytics::SendCompetitionAvailable(const CompetitionState& state) const {
    const std::string start[] = {GetStartDateJson(state)};
    Send(state, {.name = "competition_available", .extra2 = contextCreator_.GetMainContext(start)});
}

void CompetitionAnalytics::SendStartPopupAvailable(const CompetitionState& state) const {
    const std::string start[] = {GetStartDateJson(state)};
    Send(state, {.name = "competition_popup_available", .extra2 = contextCreator_.GetMainContext(start)});
}

void CompetitionAnalytics::SendCompetitionStarted(const CompetitionState& state, int players) const {
    const std::string race[] = {GetLeagueJson(state), GetStartDateJson(state)};
    Send(state, {.name = "competition_started",
                 .number2 = state.division,
                 .number3 = players,
                 .extra1 = contextCreator_.GetMainContext(race),
                 .debugInfo = fmt::format("; LeaderboardDivision: {}; TotalPlayersInGroup: {}",
                                          state.division, players)});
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
    const int orderNumber = isRewardTrack ? stepNumber : 1;
    const std::string contents = Economy::AnalyticsRewardJsonCreator::CreateJson(
        rewardApplyController_.GetRewardDataIncludeContainer(reward));
    const std::string json = ObjectOf(
        {CreateValue("score", state.collectedCount + state.scheduledCount),
         CreateValue("reward", contents, false), CreateValue("type", isRewardTrack ? "client" : "server"),
         GetLeagueJson(state), CreateValue("division", state.division), GetStartDateJson(state)});
    Send(state, {.name = event,
                 .number2 = orderNumber,
                 .extra1 = json,
                 .extra2 = contextCreator_.GetMainContext(),
                 .debugInfo = fmt::format("; RewardOrderNumber: {}; RewardJson: {}", orderNumber, json)});
}

void CompetitionAnalytics::SendCompetitionFinished(const CompetitionState& state, int players, int place,
                                                   int score) const {
    const std::string json =
        ObjectOf({CreateValue("place", place), CreateValue("score", score), CreateValue("players", players),
                  GetLeagueJson(state), GetStartDateJson(state)});
    Send(state, {.name = "competition_finished",
                 .number2 = state.division,
                 .extra1 = json,
                 .extra2 = contextCreator_.GetMainContext(),
                 .debugInfo = fmt::format("; leaderboardDivision: {}; TotalPlayersInGroup: {}; Json {}",
                                          state.division, players, json)});
}

}  // namespace Features::Competition
