#include "quarrow/live_events/competition/CompetitionInfoPopup.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/competition/CompetitionRewardController.h"
#include "quarrow/live_events/competition/CompetitionStatePopup.h"
#include "quarrow/live_events/competition/CompetitionStatePopupController.h"
#include "quarrow/live_events/competition/CompetitionUIController.h"
#include "quarrow/live_events/competition/CompetitionUIDataController.h"
#include "quarrow/live_events/competition/CompetitionWidget.h"
#include "quarrow/live_events/competition/CompetitionWidgetController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Competition;

void AddCompetition(FeatureList& game) {
    game.Template(BuildCompetitionBeginPopup);
    game.Template(BuildCompetitionInfoPopup);
    game.Template(BuildCompetitionStatePopup);
    game.Template(BuildCompetitionFinishPopup);
    game.Template(BuildCompetitionWidget);
    game.Service<CompetitionManager>();
    game.Service<CompetitionRewardController>();
    game.Service<CompetitionUIDataController>(During::Menu);
    game.Service<CompetitionStatePopupController>(During::Menu);
    game.Service<CompetitionWidgetController>(During::Menu);
    game.Service<CompetitionUIController>(During::Menu);
}

}  // namespace Infrastructure
