#include "quarrow/live_events/competition/CompetitionManager.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/utilities/InternetConnectChecker.h"
#include "quarrow/core/utilities/RetryPause.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Competition {

using Engine::CancellationToken;
using Engine::Task;
using Social::LeaderboardRecord;
using Social::LeaderboardState;
using enum CStateType;

CompetitionManager::CompetitionManager(
    const Infrastructure::ConfigProvider& configProvider, Events::LevelFinishEvent& levelFinishEvent,
    Infrastructure::DateTimeService& dateTimeService, const Level::LevelService& levelService,
    Social::LeaderboardService& leaderboardService, Scoring::ScoringVisualizeService* scoringVisualizeService,
    const Infrastructure::AppInterruptObserver& appInterruptObserver,
    Infrastructure::InternetConnectChecker& internetConnectChecker, Infrastructure::AnalyticSender& analytics,
    const Social::AnalyticsContextCreator& analyticsContextCreator,
    const Economy::RewardApplyController& rewardApplyController)
    : config_(configProvider.Get<CompetitionConfig>()),
      levelFinishEvent_(levelFinishEvent),
      dateTimeService_(dateTimeService),
      levelService_(levelService),
      leaderboardService_(leaderboardService),
      scoringVisualizeService_(scoringVisualizeService),
      appInterruptObserver_(appInterruptObserver),
      internetConnectChecker_(internetConnectChecker),
      analytics_(analytics, analyticsContextCreator, rewardApplyController, config_) {}

void CompetitionManager::Load(Infrastructure::Progress& progress) {
    state_ = &progress.gameState.competitionState.Open<CompetitionState>();
}

void CompetitionManager::Initialize() {
    if (!IsFeatureEnabled()) return;
    ActualizeWinCountPrevStep();
    levelFinish_ = levelFinishEvent_.Subscribe([this] { OnLevelFinish(); });
    timeChanges_ = dateTimeService_.OnChange.Subscribe([this](Infrastructure::TimeChangeReason) {
        EnterQualificationIfStateIsNone();
        if (Is(FinishedTime)) tasks_.Run(ResyncTimeTillResetByServerAsync({}));
    });
    // A game that ended before the server had answered.
    if (Is(Qualification) && state_->scheduledCount > 0) TakePart();
    Enter(0);
    LookForPrize();
}

void CompetitionManager::Deinitialize() {
    levelFinish_.Dispose();
    timeChanges_.Dispose();
    entry_.Clear();
    later_.Clear();
    prize_.Clear();
    tasks_.Clear();
}

// ---- How it stands

bool CompetitionManager::IsFeatureEnabled() const {
    return config_.Feature().isEnabled;
}
int CompetitionManager::GetUnlockLevel() const {
    return config_.Feature().unlockLevel;
}
bool CompetitionManager::IsUnlocked() const {
    return levelService_.CurrentLevelNumber() >= GetUnlockLevel();
}
bool CompetitionManager::CanShowWidget() const {
    return levelService_.CurrentLevelNumber() >= config_.Feature().showWidgetLevel;
}
double CompetitionManager::GetTimeRest() const {
    return state_->endDate - dateTimeService_.TryGetServerTime().now;
}

RewardTrack::RewardTrackProgressCalculator CompetitionManager::GetCalculator() const {
    std::vector<int> counts;
    for (const CompetitionRewardTrackData& step : config_.RewardTracks()) counts.push_back(step.collectCount);
    return RewardTrack::RewardTrackProgressCalculator(counts);
}

int CompetitionManager::GetMultiplierIdx(int winCount) const {
    return std::min(winCount, static_cast<int>(config_.Multipliers().size()) - 1);
}
int CompetitionManager::GetFeatureMultiplier(int winCount) const {
    if (!IsFeatureEnabled() || !config_.Feature().isMultiplierEnabled) return 1;
    return config_.Multipliers()[static_cast<size_t>(GetMultiplierIdx(winCount))].value;
}
MultiplierStateDto CompetitionManager::GetMultiplierState() const {
    if (!TakesPoints()) return {};
    const int now = state_->winCountInRow;
    return {GetFeatureMultiplier(winCountPrevStep_), GetMultiplierIdx(winCountPrevStep_),
            GetFeatureMultiplier(now), GetMultiplierIdx(now)};
}

void CompetitionManager::SetState(CStateType state) {
    if (Is(state)) return;
    state_->currentState = state;
    OnStateChanged.Raise();
}

// ---- One race after another

void CompetitionManager::Tick() {
    if (!levelFinish_ || !IsTimerState() || appInterruptObserver_.IsInterrupted() || GetTimeRest() > 0)
        return;
    if (Is(InProgress)) {
        EnterFinishStateIfTimerOff();
    } else {  // without a point there is nothing to finish
        SetState(None);
        Enter(config_.Feature().connectToNewLeaderboardDelaySec);
    }
}

void CompetitionManager::EnterQualificationIfStateIsNone() {
    if (levelFinish_ && (Is(None) || Is(Completed)) && entry_.IsIdle()) Enter(0);
}

// One that is over by the device's clock alone may still run.
bool CompetitionManager::IsRaceKnown() const {
    if (!Is(FinishedTime)) return IsTimerState();
    return dateTimeService_.TryGetServerTime().isTrusted && !IsClosedTooEarly();
}

void CompetitionManager::AskUntilRaceIsKnown() {
    if (later_.IsIdle()) later_.Run(AskUntilRaceIsKnownAsync());
}

Task<> CompetitionManager::AskUntilRaceIsKnownAsync() {
    for (Infrastructure::RetryPause pause; !IsRaceKnown();) {
        co_await Engine::UnscaledSeconds(pause.Next());
        if (entry_.IsIdle()) Enter(0);
        co_await Engine::Until([this] { return entry_.IsIdle(); });
    }
}

void CompetitionManager::Enter(float delaySec) {
    entry_.Clear();
    entry_.Run(EnterQualificationOrFinishAsync(delaySec));
}

Task<> CompetitionManager::EnterQualificationOrFinishAsync(float delaySec) {
    if (!IsUnlocked()) co_return;
    if (delaySec > 0) co_await Engine::UnscaledSeconds(delaySec);
    co_await SyncTimeAsync({});
    const std::string name = config_.Feature().leaderboardName;
    const LeaderboardState* leaderboard = co_await GetRunningLeaderboardAsync(name, {});
    if (leaderboard && (Is(None) || Is(Qualification) || Is(Completed))) {
        SetQualificationState(name, *leaderboard);
    } else {
        EnterFinishStateIfTimerOff();
        co_await ReopenAsync({});
        AskUntilRaceIsKnown();
    }
}

void CompetitionManager::SetQualificationState(const std::string& name, const LeaderboardState& leaderboard) {
    *state_ = {.currentState = state_->currentState,
               .startCountTimes = state_->startCountTimes + 1,
               .startDate = leaderboard.prevTick,
               .endDate = leaderboard.nextTick,
               .lastLeaderboardIdx = config_.Feature().leaderboardCount - 1,
               .league = static_cast<int32_t>(leaderboard.league),
               .division = static_cast<int32_t>(leaderboard.division),
               .leaderboardName = name};
    winCountPrevStep_ = levelFinishCountOnFinishState_ = wonPlace_ = 0;
    SetState(Qualification);
    analytics_.SendCompetitionAvailable(*state_);
}

void CompetitionManager::EnterFinishStateIfTimerOff() {
    if (!Is(InProgress) || GetTimeRest() > 0) return;
    SetState(FinishedTime);
    tasks_.Run(SendFinishAnalyticsAsync());
    LookForPrize();
    AskUntilRaceIsKnown();
}

void CompetitionManager::SetNextStateAfterFinish() {
    SetState(Completed);
    Enter(config_.Feature().connectToNewLeaderboardDelaySec);
}

Task<> CompetitionManager::ResyncTimeTillResetByServerAsync(CancellationToken token) {
    if (Is(None) || Is(Completed)) co_return;
    co_await SyncTimeAsync(token);
    co_await ReopenAsync(token);
}

Task<> CompetitionManager::ReopenAsync(CancellationToken token) {
    if (!IsClosedTooEarly()) co_return;
    const bool isRunning = co_await GetRunningLeaderboardAsync(state_->leaderboardName, token);
    if (isRunning && IsClosedTooEarly()) SetState(InProgress);
}

Task<bool> CompetitionManager::IsOpenOnServerAsync(CancellationToken token) {
    using enum Social::LeaderboardRunningState;
    // The places are settled within minutes. A leaderboard that is gone may never tell.
    constexpr double SettlingSeconds = 600;
    const auto [now, isTrusted] = dateTimeService_.TryGetServerTime();
    if (isTrusted && now - state_->endDate > SettlingSeconds) co_return false;
    const LeaderboardState* leaderboard =
        co_await leaderboardService_.GetLeaderboardStateAsync(state_->leaderboardName, token);
    co_return leaderboard && leaderboard->nextTick == state_->endDate &&
        (leaderboard->runningState == Run || leaderboard->runningState == Reset);
}

// ---- The server

Task<> CompetitionManager::SyncTimeAsync(CancellationToken token) {
    if (!dateTimeService_.IsSynced() && co_await HaveInternetConnectAsync(token))
        co_await dateTimeService_.TimeResyncAsync(token);
}

Task<bool> CompetitionManager::HaveInternetConnectAsync(CancellationToken token) {
    using Infrastructure::InternetConnectChecker;
    const CompetitionFeatureData& feature = config_.Feature();
    if (!feature.isCheckInternetConnect) co_return true;
    const std::string& url = feature.connectCheckUrl;
    // Also for the time that another check takes first.
    Engine::CancellationSource end{token};
    end.CancelAfter(static_cast<float>(feature.connectCheckTimeoutMs) / 1000);
    try {
        co_return co_await internetConnectChecker_.Have(
            url.empty() ? InternetConnectChecker::DefaultUrl : url, feature.connectCheckTimeoutMs,
            end.Token());
    } catch (const Engine::OperationCancelled&) {  // no answer in time
        token.ThrowIfCancelled();
        co_return false;
    }
}

Task<const LeaderboardState*> CompetitionManager::GetRunningLeaderboardAsync(std::string name,
                                                                             CancellationToken token) {
    const LeaderboardState* state = co_await leaderboardService_.GetLeaderboardStateAsync(name, token);
    const bool isRunning =
        dateTimeService_.TryGetServerTime().isTrusted && leaderboardService_.IsLeaderboardRunning(state);
    co_return isRunning ? state : nullptr;
}

LeaderBoardStateDto CompetitionManager::GetLeaderboardPositionsState() {
    LeaderBoardStateDto board;
    const Social::LeaderboardRecords* page = leaderboardService_.KnownRecords(state_->leaderboardName);
    TakeLeague();
    // Until the player has a league in this race it is the last race's page.
    if (page && state_->league != -1) board.records = page->records;
    board.listedCount = static_cast<int>(board.records.size());
    board.isPlayerListed =
        std::ranges::find(board.records, 1, &LeaderboardRecord::isPlayer) != board.records.end();
    if (!board.isPlayerListed) {
        if (!Is(InProgress) && !Is(FinishedTime)) return board;
        board.records.push_back({.score = GetTotalCollectedCount(), .isPlayer = 1});
    }
    // Below the others until the server has given the player a place, so that theirs are right.
    const bool isLast = !board.isPlayerListed && Is(InProgress);
    std::ranges::sort(board.records, std::greater(), [isLast](const LeaderboardRecord& record) {
        return std::tuple(!isLast || !record.isPlayer, record.score, record.subScore);
    });
    const auto own = std::ranges::find(board.records, 1, &LeaderboardRecord::isPlayer);
    if (own != board.records.end()) board.actualIdx = static_cast<int>(own - board.records.begin());
    if (!board.isPlayerListed) {
        board.prevSavedIdx = board.actualIdx;
        return board;
    }
    // The player sees how they climb; a fall is shown as it is.
    int32_t& saved = state_->lastLeaderboardIdx;
    saved = std::max(saved, board.actualIdx);
    board.prevSavedIdx = std::min(saved, static_cast<int>(board.records.size()) - 1);
    return board;
}

Task<LeaderBoardStateDto> CompetitionManager::GetLeaderboardPositionsStateAsync(CancellationToken token) {
    const std::string name = state_->leaderboardName;
    const int count = config_.Feature().leaderboardCount;
    if (name.empty()) co_return LeaderBoardStateDto{};
    if (Is(FinishedTime)) {
        co_await leaderboardService_.ListFinalRecordsAsync(name, count, state_->endDate, token);
    } else {
        co_await leaderboardService_.ListLeaderboardRecordsAroundOwnerAsync(name, count, token);
    }
    LeaderBoardStateDto board = GetLeaderboardPositionsState();
    TellOfStart(board);
    co_return board;
}

Task<PrizeAnswer> CompetitionManager::GetRewardAsync(CancellationToken token) {
    if (!co_await HaveInternetConnectAsync(token)) co_return PrizeAnswer{};
    // In this order: a letter that isn't there once the places are settled won't come any more.
    const bool isOpen = co_await IsOpenOnServerAsync(token);
    co_return PrizeAnswer{co_await leaderboardService_.GetRewardAsync(state_->leaderboardName, token),
                          isOpen};
}

void CompetitionManager::LookForPrize() {
    prize_.Clear();
    prize_.Run(LookForPrizeAsync());
}

Task<> CompetitionManager::LookForPrizeAsync() {
    for (Infrastructure::RetryPause pause; Is(FinishedTime) && !state_->letter.HasValue();
         co_await Engine::UnscaledSeconds(pause.Next())) {
        const PrizeAnswer answer = co_await GetRewardAsync({});
        if (!Is(FinishedTime)) co_return;
        if (const auto reward = answer.reward ? RewardOf(*answer.reward) : std::nullopt) {
            wonPlace_ = answer.reward->place;
            SendServerRewardAvailableAnalytics(*reward);
            OnStateChanged.Raise();
            co_return;
        }
        if (answer.reward || (answer.isKnown && !answer.canStillCome)) co_return;
    }
}

Task<Social::LetterClaim> CompetitionManager::ClaimReceivedRewardAsync(std::string letterId,
                                                                       CancellationToken token) {
    return leaderboardService_.ClaimReceivedRewardAsync(std::move(letterId), std::move(token));
}

std::optional<Economy::ComplexReward> CompetitionManager::RewardOf(
    const Social::LeaderboardReceivedReward& letter) const {
    const auto& rows = config_.ServerRewards();
    const auto idx = static_cast<size_t>(letter.place - 1);
    return idx < rows.size() ? Economy::RewardUtils::ConvertFromJson(rows[idx].rewardJson) : std::nullopt;
}

// ---- Levels

void CompetitionManager::OnLevelFinish() {
    if (!TakesPoints()) {
        if (Is(FinishedTime)) ++levelFinishCountOnFinishState_;
        return;
    }
    if (levelFinishEvent_.isWin) {
        const int streak = levelFinishEvent_.winStreakMultiplier;
        const int points = streak * levelFinishEvent_.levelDifficultyMultiplier *
                           GetFeatureMultiplier(state_->winCountInRow) * config_.Feature().giveCountPerLevel;
        // At once: what a slow network does must not change what the player has.
        winCountPrevStep_ = state_->winCountInRow++;
        state_->scheduledCount += points;
        state_->scheduledWinStreak = streak > 1;
        if (Is(Qualification)) TakePart();
        if (scoringVisualizeService_)
            scoringVisualizeService_->Schedule(Scoring::ScoringFeature::Competition, points, streak);
        tasks_.Run(SendPointsAsync(points));
    } else {
        winCountPrevStep_ = std::exchange(state_->winCountInRow, 0);
    }
}

// Whoever has points does, whatever the server answers and when.
void CompetitionManager::TakePart() {
    state_->isStartUntold = true;
    SetState(InProgress);
}

Task<> CompetitionManager::SendPointsAsync(int points) {
    const std::string name = state_->leaderboardName;
    co_await leaderboardService_.TryWriteRecordAsync(name, points, {});
    co_await leaderboardService_.GetLeaderboardStateAsync(name, {});
    TakeLeague();
    TrackRewardTrackAvailable();
    if (state_->isStartUntold) co_await GetLeaderboardPositionsStateAsync({});
}

void CompetitionManager::TakeLeague() {
    const LeaderboardState* leaderboard = leaderboardService_.KnownState(state_->leaderboardName);
    if (!leaderboard || (state_->league != -1 && state_->division != -1)) return;
    state_->league = static_cast<int32_t>(leaderboard->league);
    state_->division = static_cast<int32_t>(leaderboard->division);
}

// ---- Analytics

void CompetitionManager::TellOfStart(const LeaderBoardStateDto& board) {
    if (!state_->isStartUntold || board.listedCount == 0) return;
    state_->isStartUntold = false;
    analytics_.SendCompetitionStarted(*state_, board.listedCount);
}

void CompetitionManager::SendStartPopupShownAnalytics() {
    if (state_->startPopupShownTimes > 0) return;
    ++state_->startPopupShownTimes;
    analytics_.SendStartPopupAvailable(*state_);
}

void CompetitionManager::TrackRewardTrackAvailable() {
    const int reached = GetCalculator().GetCompletedSteps(GetTotalCollectedCount());
    for (int i = 0; i < reached; ++i) {
        const CompetitionRewardTrackData& step = config_.RewardTracks()[static_cast<size_t>(i)];
        if (step.stepNumber <= state_->rewardTrackNumberAvailable) continue;
        state_->rewardTrackNumberAvailable = step.stepNumber;
        if (auto reward = Economy::RewardUtils::ConvertFromJson(step.rewardJson))
            analytics_.SendCompetitionRewardAvailable(*state_, *reward, step.stepNumber);
    }
}

void CompetitionManager::SendServerRewardAvailableAnalytics(const Economy::ComplexReward& reward) {
    if (state_->rewardServerNumberAvailable > 0) return;
    ++state_->rewardServerNumberAvailable;
    analytics_.SendCompetitionRewardAvailable(*state_, reward);
}

Task<> CompetitionManager::SendFinishAnalyticsAsync() {
    if (state_->finishSendAnalyticTimes > 0) co_return;
    const LeaderBoardStateDto board = co_await GetLeaderboardPositionsStateAsync({});
    const bool isListed = board.isPlayerListed;
    ++state_->finishSendAnalyticTimes;
    analytics_.SendCompetitionFinished(
        *state_, board.listedCount, isListed ? board.actualIdx + 1 : config_.Feature().leaderboardCount,
        isListed ? static_cast<int>(board.records[static_cast<size_t>(board.actualIdx)].score) : 0);
}

}  // namespace Features::Competition
