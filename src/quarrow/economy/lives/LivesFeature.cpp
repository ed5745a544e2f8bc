/*
 * Hands the lives feature to the game's feature list: the builder of its popup as a template, and
 * its two controllers as services.
 */
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifePopups.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Economy;

void AddLives(FeatureList& game) {
    game.Template(BuildBuyLifePopup);
    game.Service<LifeController>();
    game.Service<LifeUiController>();
}

}  // namespace Infrastructure
