#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/super_speed/SuperSpeedInfoPopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::SuperSpeed;

void AddSuperSpeed(FeatureList& game) {
    game.Template(BuildSuperSpeedInfoPopup);
    game.Service<SuperSpeedController>();
}

}  // namespace Infrastructure
