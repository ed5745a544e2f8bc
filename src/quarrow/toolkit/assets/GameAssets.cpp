#include "quarrow/toolkit/assets/GameAssets.h"

namespace Infrastructure {

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope&) {
    auto assets = std::make_unique<AssetCatalogue>();
    return assets;
}

}  // namespace Infrastructure
