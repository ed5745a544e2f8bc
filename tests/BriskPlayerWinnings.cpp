#include "BriskPlayerWinnings.h"

#include "engine/container/Scope.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/reward_track/RewardTrackState.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"

using namespace Features;
using Engine::DateTime;

namespace {

int CountChests(Missions::MissionManager& missions, const Missions::MissionSaveState& state) {
    int points = 0, chests = 0, idx = 0;
    for (const Missions::Mission& mission : missions.Stages().All())
        points += mission.IsCompleted() ? mission.reward : 0;
    for (const Missions::MissionReward& chest : missions.GetRewardController().Rewards())
        chests += points >= chest.targetCount && !state.IsRewardClaimed(idx++);
    return chests;
}

int CountSlots(SeasonPass::SeasonPassManager& pass) {
    using SeasonPass::SeasonPassRewardController;
    if (!pass.IsFeatureEnabled()) return 0;
    SeasonPassRewardController& rewards = pass.GetRewardController();
    return rewards.GetReadyToClaimCount(rewards.GetCurrentStepIdx(SeasonPassRewardController::Points::All));
}

}  // namespace

Winnings Winnings::Of(Engine::Scope& services, const std::function<int(std::string_view kind)>& countPaid) {
    const Infrastructure::GameState& game =
        services.Resolve<Infrastructure::SaveStorage>().GetProgress().gameState;
    const auto& race = game.competitionState.Open<Competition::CompetitionState>();
    const auto& pass = game.seasonPassState.Open<SeasonPass::SeasonPassState>();
    const auto& missions = game.missionState.Open<Missions::MissionSaveState>();
    const auto& track = game.rewardTrack.Open<RewardTrack::RewardTrackState>();

    const int racePoints = race.collectedCount + race.scheduledCount;
    const int raceSteps =
        services.Resolve<Competition::CompetitionManager>().GetCalculator().GetCompletedSteps(racePoints);
    int missionPoints = 0;
    for (const Missions::GoalState& goal : missions.goalStates) missionPoints += goal.currentState;

    Winnings all{.level = game.levelIdx + game.scheduledLevelAdd,
                 .events = {{"competition", race.endDate, racePoints, raceSteps - race.givenRewardIdx - 1},
                            {"season_pass", pass.endDate, pass.collectedCount + pass.scheduledCount,
                             CountSlots(services.Resolve<SeasonPass::SeasonPassManager>())},
                            {"missions", missions.endDate, missionPoints,
                             CountChests(services.Resolve<Missions::MissionManager>(), missions)},
                            {"premium_pass", pass.endDate, pass.isPremiumBought},
                            {"reward_track", track.endDate, track.collectedItemCount}}};
    for (Event& event : all.events) event.paid = countPaid(event.name);
    return all;
}

std::string Winnings::FindLoss(const Winnings& before, DateTime now) const {
    if (level < before.level) return fmt::format("level {} has to be won again", level + 1);
    for (size_t i = 0; i < events.size(); ++i) {
        const Event &was = before.events[i], &is = events[i];
        if (is.points >= was.points) continue;
        // So exactly does the game know the time.
        constexpr double Accuracy = 2;
        if (was.end - now > Accuracy)
            return fmt::format("{} points of the {} became {}, {:.2f} s before its end", was.points, is.name,
                               is.points, was.end - now);
        if (was.due - is.due > is.paid - was.paid)
            return fmt::format("{} rewards of the {} were due and {} are, but {} were paid", was.due, is.name,
                               is.due, is.paid - was.paid);
    }
    return {};
}

std::string Winnings::FindLeftover(DateTime now, std::string_view mayWait) const {
    for (const Event& event : events) {
        if (event.name != mayWait && event.end != DateTime() && event.end < now)
            return fmt::format("the {} is over since {:.0f} s and goes on", event.name, now - event.end);
    }
    return {};
}

std::string Winnings::FindUnmoved(const Winnings& before) const {
    for (size_t i = 0; i < 3; ++i) {
        const Event &was = before.events[i], &is = events[i];
        if (is.end == was.end && is.points <= was.points) return std::string(is.name);
    }
    return {};
}
