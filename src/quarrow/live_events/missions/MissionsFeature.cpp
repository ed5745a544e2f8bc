#include "quarrow/live_events/missions/MissionInfoPopup.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/MissionMetaSceneController.h"
#include "quarrow/live_events/missions/MissionStatePopup.h"
#include "quarrow/live_events/missions/MissionToast.h"
#include "quarrow/live_events/missions/MissionWidget.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Missions;

void AddMissions(FeatureList& game) {
    game.Template(BuildMissionStatePopup);
    game.Template(BuildMissionInfoPopup);
    game.Template(BuildMissionWidget);
    game.Pool<MissionToastPool>();
    game.Service<MissionManager>();
    game.Service<MissionMetaSceneController>(During::Menu);
}

}  // namespace Infrastructure
