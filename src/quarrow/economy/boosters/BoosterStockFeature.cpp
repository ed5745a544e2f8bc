#include "quarrow/economy/boosters/BoosterBuyPopup.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Boosters;

void AddBoosterStock(FeatureList& game) {
    game.Template(BuildBoosterBuyPopup);
    game.Service<BoostersManager>();
}

}  // namespace Infrastructure
