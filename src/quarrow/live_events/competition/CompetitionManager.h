// The race for points on the game server's leaderboard. The player is in it from the first won level on; wins
// in a row multiply the points. When the time is up the race waits for the menu, which hands out its rewards,
// and the next one is entered soon after.
//
//     manager.GetTimeRest();                                   // seconds
//     auto [...] = co_await manager.GetLeaderboardPositionsStateAsync(token);
//
// Nothing waits for the server: without a connection the race stands as it was, and the server is asked again
// until it answers.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"
#include "quarrow/live_events/competition/CompetitionAnalytics.h"
#include "quarrow/live_events/competition/CompetitionState.h"
#include "quarrow/social/leaderboards/LeaderboardService.h"

namespace Infrastructure {
class AppInterruptObserver;
class ConfigProvider;
class DateTimeService;
class InternetConnectChecker;
}  // namespace Infrastructure
namespace Features::Events {
class LevelFinishEvent;
}
namespace Features::Level {
class LevelService;
}
namespace Features::Scoring {
class ScoringVisualizeService;
}

namespace Features::Competition {

class CompetitionConfig;

// The factor before the last level, and now.
struct MultiplierStateDto {
    int multiplierPrevNum = 1;
    int multiplierPrevIdx = 0;
    int multiplierCurNum = 1;
    int multiplierCurIdx = 0;

    bool IsMultiplierChanged() const { return multiplierPrevNum != multiplierCurNum; }
};

struct LeaderBoardStateDto {
    std::vector<Social::LeaderboardRecord> records;  // best first
    int listedCount = 0;                             // how many of them the server has sent
    bool isPlayerListed = false;                     // among those; else the place is a guess
    int prevSavedIdx = 0;                            // where the player last saw themselves
    int actualIdx = 0;                               // and where they are
};

struct PrizeAnswer : Social::LeaderboardService::RewardAnswer {
    bool canStillCome = false;  // while there is none
};

class CompetitionManager final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISystemDeinitializable,
                                 public Infrastructure::ISystemTickable,
                                 public Infrastructure::ISavable {
public:
    CompetitionManager(const Infrastructure::ConfigProvider& configProvider,
                       Events::LevelFinishEvent& levelFinishEvent,
                       Infrastructure::DateTimeService& dateTimeService,
                       const Level::LevelService& levelService,
                       Social::LeaderboardService& leaderboardService,
                       Scoring::ScoringVisualizeService* scoringVisualizeService,
                       const Infrastructure::AppInterruptObserver& appInterruptObserver,
                       Infrastructure::InternetConnectChecker& internetConnectChecker,
                       Infrastructure::AnalyticSender& analytics,
                       const Social::AnalyticsContextCreator& analyticsContextCreator,
                       const Economy::RewardApplyController& rewardApplyController);

    Engine::Event<> OnStateChanged;  // also when WonPlace is known

    bool IsFeatureEnabled() const;
    int GetUnlockLevel() const;
    bool IsUnlocked() const;
    bool CanShowWidget() const;

    // The saved record. The services that pay rewards and show them write that down here.
    CompetitionState& State() const { return *state_; }
    bool Is(CStateType state) const { return state_->currentState == state; }
    // A race runs.
    bool IsTimerState() const { return Is(CStateType::Qualification) || Is(CStateType::InProgress); }
    // Won levels count for it.
    bool TakesPoints() const { return IsTimerState() || IsClosedTooEarly(); }
    double GetTimeRest() const;  // seconds, also below 0
    int GetTotalCollectedCount() const { return state_->collectedCount + state_->scheduledCount; }
    // The reward track's steps, as the table has them now.
    RewardTrack::RewardTrackProgressCalculator GetCalculator() const;
    // Levels that were played to their end in this run since the race was over.
    int GetLevelFinishCountInRuntime() const { return levelFinishCountOnFinishState_; }

    MultiplierStateDto GetMultiplierState() const;
    // The player has seen how the factor changed.
    void ActualizeWinCountPrevStep() { winCountPrevStep_ = state_->winCountInRow; }

    // When there is no race: the player has just reached the level, or was offline before.
    void EnterQualificationIfStateIsNone();
    // The server is being asked which race runs.
    bool IsEntering() const { return !entry_.IsIdle(); }
    // Opens a race again that a wrong clock has closed.
    Engine::Task<> ResyncTimeTillResetByServerAsync(Engine::CancellationToken token);
    Engine::Task<bool> HaveInternetConnectAsync(Engine::CancellationToken token);
    // The players around the player, as the server last showed them, and after asking it. Only the player until
    // it has; empty without a race.
    LeaderBoardStateDto GetLeaderboardPositionsState();
    Engine::Task<LeaderBoardStateDto> GetLeaderboardPositionsStateAsync(Engine::CancellationToken token);
    // The place that has won a prize in the race that is over, from 1. 0 without a prize, and until the server's
    // letter has been found.
    int WonPlace() const { return Is(CStateType::FinishedTime) ? wonPlace_ : 0; }

    Engine::Task<PrizeAnswer> GetRewardAsync(Engine::CancellationToken token);
    Engine::Task<Social::LetterClaim> ClaimReceivedRewardAsync(std::string letterId,
                                                               Engine::CancellationToken token);
    // What the table gives for the letter's place, if anything. What the letter itself holds doesn't count.
    std::optional<Economy::ComplexReward> RewardOf(const Social::LeaderboardReceivedReward& letter) const;
    // All rewards are given.
    void SetNextStateAfterFinish();

    const CompetitionAnalytics& Analytics() const { return analytics_; }
    // Each once in a race.
    void SendStartPopupShownAnalytics();
    void SendServerRewardAvailableAnalytics(const Economy::ComplexReward& reward);

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    void SetState(CStateType state);
    void Enter(float delaySec);
    Engine::Task<> EnterQualificationOrFinishAsync(float delaySec);
    // Else the levels that are won meanwhile count for no race.
    void AskUntilRaceIsKnown();
    Engine::Task<> AskUntilRaceIsKnownAsync();
    bool IsRaceKnown() const;
    // By a clock that was wrong; the server has to say so before it opens again.
    bool IsClosedTooEarly() const { return Is(CStateType::FinishedTime) && GetTimeRest() > 0; }
    Engine::Task<> ReopenAsync(Engine::CancellationToken token);
    void SetQualificationState(const std::string& name, const Social::LeaderboardState& leaderboard);
    void EnterFinishStateIfTimerOff();
    Engine::Task<> SyncTimeAsync(Engine::CancellationToken token);
    // Regardless of the clock: its points still count there, or its places are being settled.
    Engine::Task<bool> IsOpenOnServerAsync(Engine::CancellationToken token);
    // Null when it doesn't run, or when the server can't tell.
    Engine::Task<const Social::LeaderboardState*> GetRunningLeaderboardAsync(std::string name,
                                                                             Engine::CancellationToken token);

    void OnLevelFinish();
    int GetFeatureMultiplier(int winCount) const;
    int GetMultiplierIdx(int winCount) const;
    void TakePart();
    Engine::Task<> SendPointsAsync(int points);
    void TakeLeague();
    void TellOfStart(const LeaderBoardStateDto& board);
    void TrackRewardTrackAvailable();
    Engine::Task<> SendFinishAnalyticsAsync();
    // Asks until the server's letter is there or won't come any more.
    void LookForPrize();
    Engine::Task<> LookForPrizeAsync();

    const CompetitionConfig& config_;
    Events::LevelFinishEvent& levelFinishEvent_;
    Infrastructure::DateTimeService& dateTimeService_;
    const Level::LevelService& levelService_;
    Social::LeaderboardService& leaderboardService_;
    Scoring::ScoringVisualizeService* scoringVisualizeService_;
    const Infrastructure::AppInterruptObserver& appInterruptObserver_;
    Infrastructure::InternetConnectChecker& internetConnectChecker_;
    CompetitionAnalytics analytics_;

    CompetitionState* state_ = nullptr;  // the save record's own
    int winCountPrevStep_ = 0;
    int levelFinishCountOnFinishState_ = 0;
    int wonPlace_ = 0;
    Engine::Subscription levelFinish_;
    Engine::Subscription timeChanges_;
    Engine::TaskScope entry_;  // one at a time
    Engine::TaskScope later_;
    Engine::TaskScope prize_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition
