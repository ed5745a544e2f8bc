#include "quarrow/journey/won/JellyHolePopup.h"
#include "quarrow/journey/won/LevelCompleteManager.h"
#include "quarrow/journey/won/LevelCompletePopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Level;

void AddWonLevel(FeatureList& game) {
    game.Template(BuildJellyHolePopup);
    game.Template(BuildLevelCompletePopup);
    game.Service<LevelCompleteManager>(During::Level);
}

}  // namespace Infrastructure
