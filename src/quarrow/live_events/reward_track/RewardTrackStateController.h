// The reward track: a ladder of rewards that begins anew several times a week, each time for another treat.
// RewardTrackCollectController lays the treats on the table; those that were eaten in a won level count, and
// what they earn is paid at once. The menu shows it later: it asks for the last gain, and clears it.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"
#include "quarrow/live_events/reward_track/RewardTrackConfig.h"
#include "quarrow/words/TimeCycleType.h"

namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class DateTimeService;
class TimeCyclesService;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardApplyController;
}
namespace Features::Level {
class LevelService;
}

namespace Features::RewardTrack {

struct RewardTrackState;

class RewardTrackStateController final : public Infrastructure::ISystemInitializable,
                                         public Infrastructure::ISystemDeinitializable,
                                         public Infrastructure::ISavable {
public:
    RewardTrackStateController(const Infrastructure::ConfigProvider& configProvider,
                               const Level::LevelService& levelService,
                               Infrastructure::DateTimeService& dateTimeService,
                               Infrastructure::TimeCyclesService& timeCyclesService,
                               Economy::RewardApplyController& rewardApplyController,
                               Infrastructure::AnalyticSender& analytics);

    // A new track has begun, or the last one ended.
    Engine::Event<> OnTrackStateChanged;
    // For each step that has paid.
    Engine::Event<> OnRewardGiven;

    bool IsEnabledByConfig() const;
    bool IsUnlocked() const;
    int GetUnlockLevel() const;
    // Enabled, unlocked, and there is still something to win.
    bool IsCollecting() const;

    // None once every step is done, or while no track runs.
    std::optional<RewardTrackStepData> TryGetCurrentProgress() const;
    bool IsCurrentTrackCompleted() const { return !TryGetCurrentProgress(); }
    double GetTimeUntilReset() const;  // seconds
    // Of the current track, one for each step.
    const std::vector<RewardTrackRewardData>& GetRewardsConfig() const { return rewards_; }
    const RewardTargetData& GetCurrentTargetConfig() const;

    // Eaten in a level that was won. Treats of a track that has ended meanwhile don't count.
    void ApplyCollectedCount(Level::CollectableType itemType, int addedItemCount);

    // What was collected since the last time it was cleared, and the steps that it touched.
    struct Gain {
        int itemCount = 0;
        std::vector<RewardTrackStepData> steps;
    };
    const Gain& GetLastCollectedProgress() const { return lastGain_; }
    void ClearLastCollectedProgress() { lastGain_ = {}; }

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    void InitCurrentRewardTrack();
    void SetSteps(std::vector<RewardTrackRewardData> rewards);
    void BeginTrack(Engine::DateTime endDate);
    void GiveReward(const RewardTrackRewardData& step, bool isLast) const;

    const RewardTrackConfig& config_;
    const Level::LevelService& levelService_;
    Infrastructure::DateTimeService& dateTimeService_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    Economy::RewardApplyController& rewardApplyController_;
    Infrastructure::AnalyticSender& analytics_;

    RewardTrackState* saveState_ = nullptr;
    std::vector<RewardTrackRewardData> rewards_;
    RewardTrackProgressCalculator steps_;
    Gain lastGain_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::RewardTrack
