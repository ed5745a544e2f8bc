#include "quarrow/toolkit/assets/GameAssets.h"

#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/toolkit/assets/AssetKeys.h"

namespace Infrastructure {

std::unique_ptr<AssetCatalogue> MakeGameAssets(Engine::Scope& services) {
    auto assets = std::make_unique<AssetCatalogue>();

    // Popups and other objects, by the class that their layout function returns.

    // All pictures are baked into one atlas, which stays in memory; an atlas of its own would be read here.
    const std::shared_ptr<const Engine::SpriteAtlas> pictures(&services.Resolve<Engine::SpriteAtlas>(),
                                                              [](auto*) {});
    for (const char* key : {AssetKeys::AtlasMainUI, AssetKeys::AtlasCollectableIcons,
                            AssetKeys::AtlasPopupSuperSale, AssetKeys::AtlasFreePaidOffer}) {
        assets->Add<Engine::SpriteAtlas>(
            key,
            [pictures]() -> Engine::Task<std::shared_ptr<const Engine::SpriteAtlas>> { co_return pictures; });
    }
    return assets;
}

}  // namespace Infrastructure
