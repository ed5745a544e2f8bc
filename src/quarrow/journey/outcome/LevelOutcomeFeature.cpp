#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/journey/outcome/LevelReward.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Level;

void AddLevelOutcome(FeatureList& game) {
    game.Service<LevelReward>(During::Level);
    game.Service<LevelOutcome>(During::Level);
}

}  // namespace Infrastructure
