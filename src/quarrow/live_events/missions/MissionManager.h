// The missions: an event of a few days with five stages of things to do, from winning levels to earning
// coins. What the player does counts anywhere in the game; in the menu they tick off what is done, and its
// points open chests. An event whose days are over stays as it is until the menu or the next won level closes it.
//
//     missions.SetSlotClaimed(stage, index);      missions.GetRewardController().ClaimReward(0);
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/live_events/missions/MissionAnalytics.h"
#include "quarrow/live_events/missions/MissionRewardController.h"

namespace Infrastructure {
class ConfigProvider;
class DateTimeService;
class TimeCyclesService;
}  // namespace Infrastructure
namespace Features::Economy {
class UnseenRewards;
class Wallet;
}  // namespace Features::Economy
namespace Features::Events {
class LevelFinishEvent;
}
namespace Features::Level {
class LevelService;
}
namespace Features::RewardTrack {
class RewardTrackStateController;
}

namespace Features::Missions {

class MissionManager final : public Infrastructure::ISystemInitializable,
                             public Infrastructure::ISystemDeinitializable,
                             public Infrastructure::ISavable {
public:
    MissionManager(const Infrastructure::ConfigProvider& configProvider,
                   Infrastructure::TimeCyclesService& timeCyclesService,
                   Infrastructure::DateTimeService& dateTimeService,
                   Events::LevelFinishEvent& levelFinishEvent, Economy::Wallet& wallet,
                   Level::LevelService& levelService, Economy::RewardApplyController& rewardApplyController,
                   Economy::UnseenRewards& unseenRewards,
                   RewardTrack::RewardTrackStateController* rewardTrack,
                   Infrastructure::AnalyticSender& analytics, const Social::AnalyticsContextCreator& context,
                   const Infrastructure::AppTimeTracker& appTimeTracker);

    // An event has begun.
    Engine::Event<> OnReset;
    // Its days are over, it was closed, or there is none today.
    Engine::Event<> OnChangeState;
    // A mission of an open stage is done, which the menu has yet to show.
    Engine::Event<> OnMissionScheduled;

    bool IsFeatureEnabled() const { return config_.Feature().isEnabled; }
    bool IsUnlocked() const;
    int GetUnlockLevel() const { return config_.Feature().unlockLevel; }
    bool CanShowWidget() const;
    bool IsFinishedTimeState() const { return saveState_->currentState == MissionsStateType::FinishedTime; }
    double GetTimeRest() const;  // seconds until the event ends

    // The event of today, or the one that waits to be closed. Null on days without one.
    const MissionCycleItemData* CurrentCycle() const { return currentCycle_ ? &*currentCycle_ : nullptr; }
    const MissionStages& Stages() const { return stages_; }
    MissionRewardController& GetRewardController() { return rewardController_; }
    MissionAnalytics& Analytics() { return analytics_; }
    std::string GetMissionRewardTrackIcon() const;

    // The highest stage that the player may work on.
    int GetUnlockedStageNumber() const { return unlockedStageNumber_; }
    bool IsSlotClaimed(const Mission& mission) const;
    bool HasUnclaimedMission() const;
    // Ticks off a mission that is done. False when it isn't, or was ticked off before.
    bool SetSlotClaimed(int stageNumber, int missionIndex);

    // Whether the character on the board has begun its work for the next chest.
    bool HasProgressToNextReward() const { return saveState_->hasProgressToNextReward > 0; }
    void SetProgressToNextReward(bool value) { saveState_->hasProgressToNextReward = value; }

    // The earliest completed mission that the menu hasn't shown yet, if there is one.
    std::optional<MissionCompletedEvent> TakeScheduled();
    bool IsAnyScheduled() const { return !scheduledEvents_.empty(); }

    // Closes an event whose days are over: pays the chests that were reached, and begins the next.
    void StartNextCycle();

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    struct Window {
        MissionCycleItemData cycle;
        Engine::DateTime endDate;
    };
    // The event that runs on the day that ends at `endOfDay`, if there is one.
    std::optional<Window> FindWindow(Engine::DateTime endOfDay) const;
    void InitCurrentState();
    void CorrectEnd();
    void BeginCycle(const Window& window);
    void LoadCycle(const Window& window);
    void UpdateUnlockedStageNumber();
    void SetState(MissionsStateType state);
    void ListenToGame();
    void CountWonLevel();
    void TrackProgress(MissionType type, int amount);
    void HandleMissionCompleted(const MissionCompletedEvent& completed);

    const MissionConfig& config_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    Infrastructure::DateTimeService& dateTimeService_;
    Events::LevelFinishEvent& levelFinishEvent_;
    Economy::Wallet& wallet_;
    Level::LevelService& levelService_;
    Economy::UnseenRewards& unseenRewards_;
    RewardTrack::RewardTrackStateController* rewardTrack_;

    MissionStages stages_;
    MissionRewardController rewardController_;
    MissionAnalytics analytics_;
    MissionSaveState* saveState_ = nullptr;
    std::optional<MissionCycleItemData> currentCycle_;
    int unlockedStageNumber_ = 1;
    std::vector<MissionCompletedEvent> scheduledEvents_;
    Engine::Subscription unlock_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Missions
