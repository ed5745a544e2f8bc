#include "quarrow/journey/tutorials/RewardTrackUnlockTutorial.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/live_events/reward_track/RewardTrackHud.h"
#include "quarrow/live_events/reward_track/RewardTrackInfoPopup.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackStatePopup.h"
#include "quarrow/live_events/reward_track/TextKeys.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

bool RewardTrackUnlockTutorial::CanBeStarted() const {
    return rewardTrack_.IsCollecting() &&
           rewardTrack_.GetUnlockLevel() == game_.levels.CurrentLevelNumber() && game_.IsInMenu();
}

Task<> RewardTrackUnlockTutorial::PlayAsync() {
    auto turn = co_await game_.freeScreen.WaitForTurnAsync({});
    {
        TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
        highlight.AddDynamicElements(game_.mainUI.Hud().Part<RewardTrack::RewardTrackHudProgress>().Object(),
                                     game_.configuration.GetRewardTrackUnlockData(),
                                     TextOf(LocKeys::RewardTrackTutorial::UnlockTooltip));
        co_await highlight.UntilAsync(
            [this] { return game_.popups.IsPopupOpened<RewardTrack::RewardTrackStatePopup>(); });
    }
    co_await UnscaledSeconds(0.5f);
    // A player who has closed it again wants to go on.
    if (game_.popups.IsPopupOpened<RewardTrack::RewardTrackStatePopup>())
        co_await game_.popups.OpenAsync<RewardTrack::RewardTrackInfoPopup>();
}

}  // namespace Features::Tutorials
