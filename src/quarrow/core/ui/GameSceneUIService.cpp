#include "quarrow/core/ui/GameSceneUIService.h"

#include "quarrow/core/ui/MainUIProvider.h"

namespace Infrastructure {

void GameSceneUIService::SetMainBgActive(bool value) {
    mainUIProvider_.MetaSceneBg().SetActive(value);
}

}  // namespace Infrastructure
