#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/journey/lost/LevelLoseManager.h"
#include "quarrow/journey/lost/LostItemList.h"
#include "quarrow/journey/lost/PreBoosterInGamePopupController.h"
#include "quarrow/journey/lost/QuitLevelController.h"
#include "quarrow/journey/lost/QuitLevelPopup.h"
#include "quarrow/journey/lost/ResurrectOfferRule.h"
#include "quarrow/journey/lost/ResurrectOffers.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Boosters;
using namespace Features::Level;

void AddLostLevel(FeatureList& game) {
    game.Template(BuildResurrectPopup);
    game.Template(BuildFirstBombResurrectPopup);
    game.Template(BuildQuitLevelPopup);
    game.Service<ResurrectOfferRule, PurchaseSystem::IOfferRule>();
    game.Service<LostItemList>(During::Level);
    game.Service<QuitLevelController>(During::Level);
    game.Service<ResurrectOffers>(During::Level);
    game.Service<LevelLoseManager, ILevelSessionSavable>(During::Level);
    game.Service<PreBoosterInGamePopupController>(During::Level);
}

}  // namespace Infrastructure
