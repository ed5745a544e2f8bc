#include "quarrow/economy/warnings/FullDiskWarning.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Level;
using namespace Features::ShopUi;

void AddWarnings(FeatureList& game) {
    game.Service<WarningService>();
    game.Service<ShopDoor>();
    game.Service<FullDiskWarning>();
}

}  // namespace Infrastructure
