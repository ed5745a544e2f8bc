#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestPopups.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/lava_quest/LavaQuestUIController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::LavaQuest;

void AddLavaQuest(FeatureList& game) {
    game.Template(BuildLavaQuestEventPopup);
    game.Template(BuildLavaQuestStartPopup);
    game.Template(BuildLavaQuestPlayersPopup);
    game.Template(BuildLavaQuestInfoPopup);
    game.Template(BuildLavaQuestWidget);
    game.Service<LavaQuestStateController>();
    game.Service<LavaQuestEventPopupController>();
    game.Service<LavaQuestUIController>(During::Menu);
}

}  // namespace Infrastructure
