#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Boosters;

void AddBeforeLevel(FeatureList& game) {
    game.Template(BuildPreBoostersPopup);
    game.Service<PreBoosterSelection>(During::Menu);
    game.Service<PreBoosterSelection>(During::Level);
}

}  // namespace Infrastructure
