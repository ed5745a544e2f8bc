#include "quarrow/toolkit/assets/GameAssets.h"

#include "quarrow/core/settings/SettingsPopup.h"

namespace Infrastructure {

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope&) {
    auto assets = std::make_unique<AssetCatalogue>();
    assets->Add(BuildSettingsPopup);
    return assets;
}

}  // namespace Infrastructure
