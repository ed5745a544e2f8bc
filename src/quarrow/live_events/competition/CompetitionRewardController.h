// Pays what the race brings: the steps of its reward track, as the player's points reach them, and at the end
// the reward of the place, which the game server sends in a letter.
#pragma once

#include <optional>

#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"
#include "quarrow/economy/rewards/RewardVisualData.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Economy {
class RewardApplyController;
class RewardVisualDataService;
}  // namespace Features::Economy

namespace Features::Competition {

class CompetitionConfig;
class CompetitionManager;

// What was given for the place.
struct PlaceReward {
    int place = 0;  // from 1; 0 without a reward
    Economy::RewardContainerVisualData visual;
};

class CompetitionRewardController final : public Infrastructure::ISystemDeinitializable {
public:
    CompetitionRewardController(const Infrastructure::ConfigProvider& configProvider,
                                const Economy::RewardVisualDataService& rewardVisualDataService,
                                Economy::RewardApplyController& rewardApplyController,
                                CompetitionManager& manager);

    // The step that is under way, without the points that the player has not seen yet; none once all are
    // done.
    std::optional<RewardTrack::RewardTrackStepData> TryGetCurrentRewardTrackState() const;
    Economy::RewardItemVisualData StepReward(int stepIdx) const;
    // The track takes the points that the player has not seen yet, and pays every step that they complete.
    // Answers the steps that they touched.
    std::vector<RewardTrack::RewardTrackStepData> ApplyProgress();

    // Fetches the letter, claims it and pays. Nothing when the server can't tell now or refuses: the race
    // then stays unfinished. Who leaves meanwhile is paid all the same.
    using ClaimResult = std::optional<PlaceReward>;
    Engine::Task<ClaimResult> ClaimPlaceRewardAsync(Engine::CancellationToken token);

    void Deinitialize() override { tasks_.Clear(); }

private:
    Engine::Task<> ClaimAsync(Engine::Completion<ClaimResult> answer);
    Engine::Task<ClaimResult> ClaimAndPayAsync();

    const CompetitionConfig& config_;
    const Economy::RewardVisualDataService& rewardVisualDataService_;
    Economy::RewardApplyController& rewardApplyController_;
    CompetitionManager& manager_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition
