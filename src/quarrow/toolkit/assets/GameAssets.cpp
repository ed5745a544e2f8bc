#include "quarrow/toolkit/assets/GameAssets.h"

#include "engine/assets/ContentFolder.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"

namespace Infrastructure {

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope& services) {
    auto assets = std::make_unique<AssetCatalogue>();
    Features::Level::AddLevelAssets(*assets, services.Resolve<Engine::ContentFolder>());
    return assets;
}

}  // namespace Infrastructure
