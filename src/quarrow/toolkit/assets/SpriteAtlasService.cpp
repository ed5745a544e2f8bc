/*
 * Loads the atlases that the config lists and finds sprites in them by name. InitializeAsync
 * gathers one load per row, awaits them in the config's order and then puts the finished list in
 * place. Both lookups walk that list, so they answer null until the loading has ended.
 */
#include "quarrow/toolkit/assets/SpriteAtlasService.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/ui/paint/SpriteAtlas.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"

namespace Infrastructure {

using Engine::Sprite;
using Engine::SpriteAtlas;

namespace {

struct Rows {
    std::vector<AtlasAssetKey> datas;
    static constexpr auto Fields() { return Engine::FieldList(Engine::Field("datas", &Rows::datas)); }
};

}  // namespace

void SpriteAtlasConfig::ReplaceData(std::string_view json) {
    atlasAssetKeys_ = Engine::FromJson<Rows>(json).datas;
}

SpriteAtlasService::SpriteAtlasService(AssetProvider& assetProvider, const ConfigProvider& configProvider)
    : assetProvider_(assetProvider), spriteAtlasConfig_(configProvider.Get<SpriteAtlasConfig>()) {}

Engine::Task<> SpriteAtlasService::InitializeAsync(Engine::CancellationToken token) {
    std::vector<Engine::Task<const SpriteAtlas*>> loads;
    for (const AtlasAssetKey& row : spriteAtlasConfig_.AtlasAssetKeys())
        loads.push_back(assetProvider_.AddressableLoadAssetAsync<SpriteAtlas>(row.assetKey, token));
    std::vector<std::pair<AtlasType, const SpriteAtlas*>> loaded;
    for (size_t i = 0; i < loads.size(); ++i) {
        // loads has one entry per row in the same order, so the index leads back to the row a
        // failure belongs to.
        const AtlasAssetKey& row = spriteAtlasConfig_.AtlasAssetKeys()[i];
        try {
            loaded.emplace_back(row.atlasType, co_await loads[i]);
        } catch (const AssetResolveException&) {
            // A failure under a cancelled token leaves here, before it can be logged as a wrong
            // assetKey, and atlases_ keeps what it had.
            token.ThrowIfCancelled();
            Engine::Log::Exception(
                fmt::format(
                    "[GAME DESIGN] SpriteAtlasConfig: there is no atlas '{}'; correct the assetKey of {}. "
                    "No screen needs it yet",
                    row.assetKey, Engine::EnumName(row.atlasType)),
                std::current_exception());
        }
    }
    // Replaces the list in one step, so a second run adds no duplicates.
    atlases_ = std::move(loaded);
}

const Sprite* SpriteAtlasService::Get(std::string_view spriteName) const {
    for (const auto& [type, atlas] : atlases_) {
        if (const Sprite* sprite = atlas->Find(spriteName)) return sprite;
    }
    return nullptr;
}

const Sprite* SpriteAtlasService::Get(AtlasType atlasType, std::string_view spriteName) const {
    for (const auto& [type, atlas] : atlases_) {
        // The first atlas of the type decides, even when the name isn't in it: a second row of the
        // same type is searched only by the other Get.
        if (type == atlasType) return atlas->Find(spriteName);
    }
    return nullptr;
}

}  // namespace Infrastructure
