#include "quarrow/live_events/season_pass/SeasonPassBonusBankRewardPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassInfoPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassMetaSceneController.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferRewardPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassPurchasePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStartEndPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassWidget.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::SeasonPass;

void AddSeasonPass(FeatureList& game) {
    game.Template(BuildSeasonPassStatePopup);
    game.Template(BuildSeasonPassInfoPopup);
    game.Template(BuildSeasonPassPurchasePopup);
    game.Template(BuildSeasonPassOfferRewardPopup);
    game.Template(BuildSeasonPassStartEndPopup);
    game.Template(BuildSeasonPassBonusBankRewardPopup);
    game.Template(BuildSeasonPassWidget);
    game.Service<SeasonPassManager, PurchaseSystem::IOfferRule>();
    game.Service<SeasonPassOfferController, PurchaseSystem::IOfferScreens>();
    game.Service<SeasonPassMetaSceneController>(During::Menu);
}

}  // namespace Infrastructure
