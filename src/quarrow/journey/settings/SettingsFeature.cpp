#include "quarrow/journey/settings/AppSettingsController.h"
#include "quarrow/journey/settings/SettingsPopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

void AddSettings(FeatureList& game) {
    game.Template(BuildSettingsPopup);
    game.Service<AppSettingsController>();
}

}  // namespace Infrastructure
