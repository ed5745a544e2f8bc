#include "quarrow/gameplay/boosters/InGameBoosterController.h"
#include "quarrow/gameplay/boosters/StartBoosters.h"
#include "quarrow/gameplay/boosters/UsedBoosters.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Boosters;
using namespace Features::Level;

void AddBoostersInLevel(FeatureList& game) {
    game.Service<UsedBoosters, ILevelSessionSavable>(During::Level);
    game.Service<StartBoosters>(During::Level);
    game.Service<InGameBoosterController, ILevelSessionSavable>(During::Level);
}

}  // namespace Infrastructure
