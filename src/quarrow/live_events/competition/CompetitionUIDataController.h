// What the menu shows of the race: the players around the player, and the news on the widget. It stays as the
// player last saw it until the points of the last level have flown into the widget.
#pragma once

#include "quarrow/live_events/competition/CompetitionManager.h"

namespace Features::Competition {

class CompetitionUIDataController {
public:
    CompetitionUIDataController(CompetitionManager& manager,
                                Scoring::ScoringVisualizeService* scoringVisualizeService)
        : manager_(manager), scoringVisualizeService_(scoringVisualizeService) {}

    // For the widget.
    Engine::Event<> OnUiDataChanged;

    void Initialize();
    void Deinitialize();

    // Takes the list as the server last told it. The second one asks the server first.
    void CacheLeaderboardState();
    Engine::Task<> CacheLeaderboardStateAsync(Engine::CancellationToken token);
    const LeaderBoardStateDto& LeaderBoardState() const { return leaderboard_; }
    // The player has seen where they are.
    void ActualizeLeaderboardPosition();
    // The place on the widget; empty when there is none to tell.
    const std::string& LeaderboardWidgetPosition() const { return widgetPosition_; }

    // Steps of the reward track that were reached since the widget last told of some.
    bool HaveNewReward() const { return haveNewReward_; }
    // They are the first of this race.
    bool HaveFirstRewardTrack() const { return haveFirstRewardTrack_; }
    bool IsFinishedWithPrize() const { return manager_.WonPlace() > 0; }
    // The player looks at the track.
    void ResetNotifier();

private:
    bool ArePointsToCome() const;
    int GetNewRewardCount() const;
    void ActualizeNotifiers();
    void ShowPosition(int idx);
    Engine::Task<> CacheDataOnStateChangedAsync();

    CompetitionManager& manager_;
    Scoring::ScoringVisualizeService* scoringVisualizeService_;
    LeaderBoardStateDto leaderboard_;
    std::string widgetPosition_;
    bool haveNewReward_ = false;
    bool haveFirstRewardTrack_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition
