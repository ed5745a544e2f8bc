// Opens the screens of the race, and plays on them what has changed since the player last looked: the factor,
// the reward track, the climb. What the track pays is paid first, so that whoever closes the screen early
// loses nothing.
#pragma once

#include "engine/base/Handle.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"

namespace Infrastructure {
class ConfigProvider;
class PopupService;
}  // namespace Infrastructure
namespace Features::Social {
class LeaderboardRecordsActualizer;
}

namespace Features::Competition {

class CompetitionConfig;
class CompetitionManager;
class CompetitionRewardController;
class CompetitionRewardPopupController;
class CompetitionStatePopup;
class CompetitionUIDataController;

class CompetitionStatePopupController {
public:
    CompetitionStatePopupController(const Infrastructure::ConfigProvider& configProvider,
                                    CompetitionManager& manager,
                                    CompetitionRewardController& rewardController,
                                    CompetitionUIDataController& uiDataController,
                                    CompetitionRewardPopupController& rewardPopupController,
                                    Infrastructure::PopupService& popupService,
                                    Social::LeaderboardRecordsActualizer& recordsActualizer);

    void Deinitialize() { tasks_.Clear(); }

    // Both end when the screen is open.
    Engine::Task<> OpenStatePopupAsync(Engine::CancellationToken token);
    // False when the server can't tell now what the player has won: nothing opens.
    Engine::Task<bool> OpenFinishStatePopupAsync(Engine::CancellationToken token);

    // Pays what the last points have reached; it then waits to be presented. Answers the steps.
    std::vector<RewardTrack::RewardTrackStepData> ApplyRewardTrack();

private:
    // The points come in, until the popup is closed; then the rewards are presented.
    Engine::Task<> PlayRewardTrackAsync(Engine::Ref<CompetitionStatePopup> popup,
                                        std::vector<RewardTrack::RewardTrackStepData> steps);

    const CompetitionConfig& config_;
    CompetitionManager& manager_;
    CompetitionRewardController& rewardController_;
    CompetitionUIDataController& uiDataController_;
    CompetitionRewardPopupController& rewardPopupController_;
    Infrastructure::PopupService& popupService_;
    Social::LeaderboardRecordsActualizer& recordsActualizer_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition
