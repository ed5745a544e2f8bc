// Pays what the race brings: the steps of its reward track, as the player's points reach them, and at the end
// the reward of the place, which the game server sends in a letter.
#pragma once

#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"
#include "quarrow/economy/rewards/RewardVisualData.h"

namespace Infrastructure {
class ConfigProvider;
class ProgressSaver;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardApplyController;
class RewardVisualDataService;
class UnseenRewards;
}  // namespace Features::Economy

namespace Features::Competition {

class CompetitionConfig;
class CompetitionManager;

// What a race that is over still waits for.
enum class FinishObstacle : uint8_t { None, PlacesNotSettled, NoConnection, FullDisk };

// How the race ended for the player.
struct RaceResult {
    FinishObstacle obstacle{};  // nothing is paid, and the rest is empty, until there is none
    int place = 0;              // from 1; 0 when the server has no letter for the player
    Economy::RewardContainerVisualData placeReward;
    std::vector<RewardTrack::RewardTrackStepData> steps;  // that the last points touched
};

class CompetitionRewardController final : public Infrastructure::ISystemDeinitializable {
public:
    CompetitionRewardController(const Infrastructure::ConfigProvider& configProvider,
                                const Economy::RewardVisualDataService& rewardVisualDataService,
                                Economy::RewardApplyController& rewardApplyController,
                                Economy::UnseenRewards& unseenRewards, Infrastructure::ProgressSaver& saver,
                                CompetitionManager& manager);

    // The step that is under way, without the points that the player has not seen yet; none once all are
    // done.
    std::optional<RewardTrack::RewardTrackStepData> TryGetCurrentRewardTrackState() const;
    Economy::RewardItemVisualData StepReward(int stepIdx) const;
    // The track takes the points that the player has not seen yet, and pays every step that they complete;
    // the menu presents it. Returns the steps that they touched.
    std::vector<RewardTrack::RewardTrackStepData> ApplyProgress();

    // Fetches the letter, claims it and pays it and the track. A player who leaves meanwhile is paid all the
    // same.
    Engine::Task<RaceResult> FinishRaceAsync(Engine::CancellationToken token);

    void Deinitialize() override { tasks_.Clear(); }

private:
    Engine::Task<> FinishAsync(Engine::Completion<RaceResult> answer);
    Engine::Task<RaceResult> ClaimAndPayAsync();
    Engine::Task<FinishObstacle> NoteLetterAsync();
    Engine::Task<FinishObstacle> ClaimLetterAsync();
    void PayPlace();

    const CompetitionConfig& config_;
    const Economy::RewardVisualDataService& rewardVisualDataService_;
    Economy::RewardApplyController& rewardApplyController_;
    Economy::UnseenRewards& unseenRewards_;
    Infrastructure::ProgressSaver& saver_;
    CompetitionManager& manager_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition
