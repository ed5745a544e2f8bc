// Presents the rewards of the race that were paid, one popup after another, and then lets the race go when
// nothing is left to do for it.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/economy/rewards/RewardVisualData.h"

namespace Infrastructure {
class PopupService;
}

namespace Features::Competition {

class CompetitionManager;
class CompetitionUIDataController;

class CompetitionRewardPopupController {
public:
    CompetitionRewardPopupController(CompetitionManager& manager,
                                     CompetitionUIDataController& uiDataController,
                                     Infrastructure::PopupService& popupService)
        : manager_(manager), uiDataController_(uiDataController), popupService_(popupService) {}

    Engine::Task<> ShowRewardsAsync(Engine::CancellationToken token);
    void CompleteCompetition();

private:
    Engine::Task<> OpenAsync(std::vector<Economy::RewardItemVisualData> items, std::string_view header,
                             Engine::CancellationToken token);

    CompetitionManager& manager_;
    CompetitionUIDataController& uiDataController_;
    Infrastructure::PopupService& popupService_;
};

}  // namespace Features::Competition
