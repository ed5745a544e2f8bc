#include "quarrow/toolkit/assets/GameAssets.h"

#include "quarrow/core/settings/SettingsPopup.h"
#include "quarrow/toolkit/tooltips/CustomTooltip.h"

namespace Infrastructure {

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope&) {
    auto assets = std::make_unique<AssetCatalogue>();
    assets->Add(BuildSettingsPopup);
    AddTutorialTooltips(*assets);
    return assets;
}

}  // namespace Infrastructure
