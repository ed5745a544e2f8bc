#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"
#include "quarrow/live_events/reward_track/RewardTrackInfoPopup.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackStatePopup.h"
#include "quarrow/live_events/reward_track/RewardTrackUiController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Level;
using namespace Features::RewardTrack;

void AddRewardTrack(FeatureList& game) {
    game.Template(BuildRewardTrackStatePopup);
    game.Template(BuildRewardTrackInfoPopup);
    game.Service<RewardTrackStateController>();
    game.Service<RewardTrackUiController>(During::Menu);
    game.Service<RewardTrackCollectController, ILevelSessionSavable>(During::Level);
}

}  // namespace Infrastructure
