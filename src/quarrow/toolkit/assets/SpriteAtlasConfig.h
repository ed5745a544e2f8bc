// Which atlases SpriteAtlasService loads; no screen takes its icons from them yet. A picture that is asked
// for by its name alone is looked for in their order.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

ENGINE_ENUM(AtlasType, int32_t, Main = 0, Collectables = 1, PopupSuperSale = 1000, FreePaidOffer = 1001);

struct AtlasAssetKey {
    AtlasType atlasType{};
    std::string assetKey;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("atlasType", &AtlasAssetKey::atlasType, Engine::AsName),
                                 Engine::Field("assetKey", &AtlasAssetKey::assetKey));
    }
};

class SpriteAtlasConfig final : public JsonConvertableConfig {
public:
    const std::vector<AtlasAssetKey>& AtlasAssetKeys() const { return atlasAssetKeys_; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    std::vector<AtlasAssetKey> atlasAssetKeys_;
};

}  // namespace Infrastructure
