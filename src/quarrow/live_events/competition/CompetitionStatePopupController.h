// Opens the screens of the race, and plays on them what has changed since the player last looked: the factor,
// the reward track, the climb. What the track pays is paid first, so a player who closes the screen early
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
namespace Features::Economy {
class UnseenRewards;
}
namespace Features::Social {
class LeaderboardRecordsActualizer;
}

namespace Features::Competition {

class CompetitionConfig;
class CompetitionManager;
class CompetitionRewardController;
class CompetitionStatePopup;
class CompetitionUIDataController;
struct RaceResult;

class CompetitionStatePopupController {
public:
    CompetitionStatePopupController(const Infrastructure::ConfigProvider& configProvider,
                                    CompetitionManager& manager,
                                    CompetitionRewardController& rewardController,
                                    CompetitionUIDataController& uiDataController,
                                    Economy::UnseenRewards& unseenRewards,
                                    Infrastructure::PopupService& popupService,
                                    Social::LeaderboardRecordsActualizer& recordsActualizer);

    void Deinitialize();

    // Both show what is known, without asking the server, and end when the screen is open.
    Engine::Task<> OpenStatePopupAsync(Engine::CancellationToken token);
    Engine::Task<> OpenFinishStatePopupAsync(RaceResult result, Engine::CancellationToken token);

private:
    // The points come in, until the popup is closed.
    static Engine::Task<> PlayRewardTrackAsync(Engine::Ref<CompetitionStatePopup> popup,
                                               std::vector<RewardTrack::RewardTrackStepData> steps);
    Engine::Task<> LeaveRaceAsync(Engine::Task<> lastLook);
    void LeaveRace();

    const CompetitionConfig& config_;
    CompetitionManager& manager_;
    CompetitionRewardController& rewardController_;
    CompetitionUIDataController& uiDataController_;
    Economy::UnseenRewards& unseenRewards_;
    Infrastructure::PopupService& popupService_;
    Social::LeaderboardRecordsActualizer& recordsActualizer_;
    // The player has seen the end; the next race begins when the rewards were seen too.
    bool isEndShown_ = false;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Competition
