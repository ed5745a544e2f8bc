#include "quarrow/live_events/competition/CompetitionRewardPopupController.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/live_events/competition/TextKeys.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Competition {

using namespace Infrastructure;

Engine::Task<> CompetitionRewardPopupController::ShowRewardsAsync(Engine::CancellationToken token) {
    auto steps = std::exchange(uiDataController_.appliedRewardTrackVisual, {});
    auto place = std::exchange(uiDataController_.serverReward, std::nullopt);
    if (!steps.empty())
        co_await OpenAsync(std::move(steps), LocKeys::Competition::StageRewardPopupHeader, token);
    if (place)
        co_await OpenAsync(place->visual.GetAllItems(), LocKeys::Competition::ServerRewardPopupHeader, token);
    CompleteCompetition();
}

void CompetitionRewardPopupController::CompleteCompetition() {
    if (std::exchange(uiDataController_.isFinishLogicCompleted, false) &&
        manager_.Is(CStateType::FinishedTime))
        manager_.SetNextStateAfterFinish();
}

Engine::Task<> CompetitionRewardPopupController::OpenAsync(std::vector<Economy::RewardItemVisualData> items,
                                                           std::string_view header,
                                                           Engine::CancellationToken token) {
    Economy::RewardVisualHelpers::MergeEqualItems(items);
    return Economy::RewardApplyPopup::PresentAsync(popupService_, std::move(items),
                                                   Infrastructure::TextOf(header), {}, token);
}

}  // namespace Features::Competition
