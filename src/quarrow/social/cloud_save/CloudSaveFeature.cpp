#include "quarrow/social/cloud_save/CloudSavePopup.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Social;

void AddCloudSave(FeatureList& game) {
    game.Template(BuildCloudSavePopup);
    game.Service<CloudSaveService>();
}

}  // namespace Infrastructure
