#include "quarrow/live_events/competition/CompetitionUIDataController.h"

#include "quarrow/live_events/scoring/ScoringVisualizeService.h"

namespace Features::Competition {

using Scoring::ScoringFeature;

void CompetitionUIDataController::Initialize() {
    CacheLeaderboardState();
    haveFirstRewardTrack_ = manager_.State().notifierRewardIdx < 0 && GetNewRewardCount() > 0;
    haveNewReward_ = false;
    if (!ArePointsToCome()) ActualizeNotifiers();
    if (scoringVisualizeService_) {
        subscriptions_ += scoringVisualizeService_->OnComplete.Subscribe([this](ScoringFeature feature) {
            if (feature != ScoringFeature::Competition) return;
            ShowPosition(leaderboard_.actualIdx);
            ActualizeNotifiers();
            OnUiDataChanged.Raise();
        });
    }
    subscriptions_ += manager_.OnStateChanged.Subscribe([this] {
        if (!manager_.Is(CStateType::InProgress)) tasks_.Run(CacheDataOnStateChangedAsync());
    });
}

void CompetitionUIDataController::Deinitialize() {
    ActualizeLeaderboardPosition();
    subscriptions_.Clear();
    tasks_.Clear();
}

// ---- Places

Engine::Task<> CompetitionUIDataController::CacheLeaderboardStateAsync(Engine::CancellationToken token) {
    co_await manager_.GetLeaderboardPositionsStateAsync(token);
    CacheLeaderboardState();
}

void CompetitionUIDataController::CacheLeaderboardState() {
    leaderboard_ = manager_.GetLeaderboardPositionsState();
    // Points that are still to fly have not climbed yet.
    ShowPosition(ArePointsToCome() ? leaderboard_.prevSavedIdx : leaderboard_.actualIdx);
}

bool CompetitionUIDataController::ArePointsToCome() const {
    return scoringVisualizeService_ && scoringVisualizeService_->IsScheduled(ScoringFeature::Competition);
}

void CompetitionUIDataController::ShowPosition(int idx) {
    int place = manager_.WonPlace();
    if (manager_.Is(CStateType::InProgress) && leaderboard_.isPlayerListed) place = idx + 1;
    widgetPosition_ = place > 0 ? std::to_string(place) : std::string();
}

void CompetitionUIDataController::ActualizeLeaderboardPosition() {
    if (leaderboard_.isPlayerListed) manager_.State().lastLeaderboardIdx = leaderboard_.actualIdx;
}

Engine::Task<> CompetitionUIDataController::CacheDataOnStateChangedAsync() {
    co_await CacheLeaderboardStateAsync({});
    haveNewReward_ = false;
    OnUiDataChanged.Raise();
}

// ---- News

int CompetitionUIDataController::GetNewRewardCount() const {
    const int reached = manager_.GetCalculator().GetCompletedSteps(manager_.GetTotalCollectedCount());
    return reached - 1 - manager_.State().notifierRewardIdx;
}

void CompetitionUIDataController::ActualizeNotifiers() {
    const int count = GetNewRewardCount();
    haveNewReward_ = count > 0;
    if (!haveNewReward_) return;
    manager_.State().notifierRewardCount += count;
    manager_.State().notifierRewardIdx += count;
}

void CompetitionUIDataController::ResetNotifier() {
    manager_.State().notifierRewardCount = 0;
    haveNewReward_ = GetNewRewardCount() > 0;
    OnUiDataChanged.Raise();
}

}  // namespace Features::Competition
