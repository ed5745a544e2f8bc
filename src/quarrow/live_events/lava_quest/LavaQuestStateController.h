// The lava quest: a run over stones in a lake of lava. Each level won in a row takes the player one stone
// further, a lost one into the lava; players who get across in time share the treasure. The rivals are made
// up.
//
// A level's end is only scheduled here; the LavaQuestEventPopupController shows it and then applies it. The
// treasure is paid with the last bite.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/live_events/lava_quest/LavaQuestConfig.h"
#include "quarrow/live_events/lava_quest/LavaQuestState.h"

namespace Engine {
class Random;
}  // namespace Engine
namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class DateTimeService;
class TimeCyclesService;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardApplyController;
class RewardVisualDataService;
}  // namespace Features::Economy
namespace Features::Events {
class LevelStartedEvent;
}
namespace Features::Level {
class LevelService;
class LevelSessionStateService;
}  // namespace Features::Level

namespace Features::LavaQuest {

class LavaQuestStateController final : public Infrastructure::ISystemInitializable,
                                       public Infrastructure::ISystemDeinitializable,
                                       public Infrastructure::ISavable,
                                       public Infrastructure::ISystemTickable {
public:
    LavaQuestStateController(const Infrastructure::ConfigProvider& configProvider,
                             Infrastructure::DateTimeService& dateTimeService,
                             Infrastructure::TimeCyclesService& timeCyclesService,
                             const Level::LevelService& levelService,
                             Events::LevelStartedEvent& levelStartedEvent,
                             Economy::RewardApplyController& rewardApplyController,
                             const Economy::RewardVisualDataService& rewardVisualDataService,
                             const Level::LevelSessionStateService& levelSessionStateService,
                             Infrastructure::AnalyticSender& analytics, Engine::Random& random);

    Engine::Event<> OnChangeState;
    // A scheduled win or loss has been applied.
    Engine::Event<> OnChangeProgress;

    // Switched on later, it waits for the next start of the game.
    bool IsFeatureEnabled() const { return isInit_ && config_.Feature().isFeatureEnabled; }
    bool IsUnlocked() const;
    bool CanShowWidget() const;
    int UnlockLevel() const { return config_.Feature().unlockLevel; }

    LQStateType CurrentState() const { return state_->currentState; }
    bool IsStartedState() const { return CurrentState() == LQStateType::Started; }
    bool IsTimerState() const { return IsStartedState() || CurrentState() == LQStateType::LooseCooldown; }
    // Of the run, or until the next one.
    float TimeRest() const;
    // Its time has passed, and the player hasn't seen how it ended.
    bool IsOver() const {
        return CurrentState() == LQStateType::FinishedInRuntime || (IsWon() && TimeRest() <= 0);
    }

    int CurrentStepIdx() const { return state_->stepIndex; }
    // The wins that this chain takes.
    int MaxStepIdx() const { return steps_.empty() ? 0 : steps_.back().stepIdx; }
    // There is none before the quest was first available.
    const LavaQuestStepData& CurrentStep() const {
        return steps_.at(std::min(static_cast<size_t>(CurrentStepIdx()), steps_.size() - 1));
    }
    // Clamped to the chain.
    int GetPlayersFakeCount(int stepIdx) const;
    const std::string& BillboardRewardIcon() const { return billboardRewardIcon_; }
    const Economy::RewardItemVisualData& CurrentRewardVisualInfo() const { return rewardVisual_; }
    // The player's share, rounded up.
    static int GetDividedByPlayersAmount(int rewardAmount, int rivals);

    bool AnyActionScheduled() const { return state_->scheduledAction != LQScheduledAction::None; }
    bool IsScheduledLose() const { return state_->scheduledAction == LQScheduledAction::LevelLoose; }

    // Whether a run can be started to which the player has not been invited yet.
    bool IsInvitationDue() const;
    void SetInvited() { lastInvitation_ = state_->readyStartTimes; }

    void SetStartedState();
    // After a run whose time is over.
    void SetReadyToStart();
    // A level's list was eaten, or it was lost for good. Nothing while no run is on.
    void ScheduleActionWin();
    void ScheduleActionLose();
    void ApplyScheduledAction();

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    struct Reset {
        Engine::DateTime nextDailyReset;
        bool isNewDay;
    };
    // The last level was won in time: the treasure is paid, and its show may take longer than the run.
    bool IsWon() const;
    void InitCurrentState();
    void HealDates();
    std::optional<Reset> FindReset(Engine::DateTime now) const;
    void SetReadyStartState(Engine::DateTime now, const Reset& reset);
    void LoadChain();
    void DrawPlayers();
    void SetState(LQStateType state);
    void StartWaiting(LQStateType state, int seconds);
    void ApplyReward() const;
    void OnLevelStarted();
    Engine::DateTime Now() const;

    const LavaQuestConfig& config_;
    Infrastructure::DateTimeService& dateTimeService_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    const Level::LevelService& levelService_;
    Events::LevelStartedEvent& levelStartedEvent_;
    Economy::RewardApplyController& rewardApplyController_;
    const Economy::RewardVisualDataService& rewardVisualDataService_;
    const Level::LevelSessionStateService& levelSessionStateService_;
    Infrastructure::AnalyticSender& analytics_;
    Engine::Random& random_;

    LavaQuestState* state_ = nullptr;
    std::vector<LavaQuestStepData> steps_;
    Economy::ComplexReward reward_;
    Economy::RewardItemVisualData rewardVisual_;
    std::string billboardRewardIcon_;
    int lastInvitation_ = 0;
    bool isInit_ = false;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::LavaQuest
