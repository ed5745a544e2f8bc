#include "quarrow/journey/analytics/GameBaseAnalytics.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Level;

void AddLevelAnalytics(FeatureList& game) {
    game.Service<GameBaseAnalytics>(During::Level);
}

}  // namespace Infrastructure
