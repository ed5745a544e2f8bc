// The game's pictures as sprites, by name: icons of things, currencies, offers. No screen uses it yet: they add
// an Icon with the picture's name, which doesn't come from these atlases.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/assets/SpriteAtlasConfig.h"

namespace Engine {
struct Sprite;
class SpriteAtlas;
}  // namespace Engine

namespace Infrastructure {

class AssetProvider;
class ConfigProvider;

class SpriteAtlasService final : public ISystemInitializableAsync, public ISystemDeinitializable {
public:
    SpriteAtlasService(AssetProvider& assetProvider, const ConfigProvider& configProvider);

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override { atlases_.clear(); }

    // All of these are null for a name that isn't there.
    const Engine::Sprite* Get(std::string_view spriteName) const;
    const Engine::Sprite* Get(AtlasType atlasType, std::string_view spriteName) const;
    const Engine::Sprite* GetFromPopupSuperSale(std::string_view spriteName) const {
        return Get(AtlasType::PopupSuperSale, spriteName);
    }
    const Engine::Sprite* GetFromFreePaidOffer(std::string_view spriteName) const {
        return Get(AtlasType::FreePaidOffer, spriteName);
    }

private:
    AssetProvider& assetProvider_;
    const SpriteAtlasConfig& spriteAtlasConfig_;
    std::vector<std::pair<AtlasType, const Engine::SpriteAtlas*>> atlases_;
};

}  // namespace Infrastructure
