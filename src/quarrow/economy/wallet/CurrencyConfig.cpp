#include "quarrow/economy/wallet/CurrencyConfig.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/TableRules.h"
#include "quarrow/toolkit/assets/SpriteAtlasService.h"

namespace Features::Economy {

using Engine::EnumName;
using Engine::Log;

const CurrencyData* CurrencyConfig::TryGet(CurrencyType type) const {
    auto found = cache_.find(type);
    if (found != cache_.end()) return &found->second;
    Log::Error("[GAME DESIGN] Data not found for currency {}. Check config CurrencyConfig", EnumName(type));
    return nullptr;
}

void CurrencyConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<CurrencyDataConfig>(json);
    Infrastructure::KeepRows(data.datas, configData_.datas, &CurrencyData::currencyType);
    configData_ = std::move(data);
}

void CurrencyConfig::Initialize() {
    cache_.clear();
    for (const CurrencyData& row : configData_.datas) {
        if (cache_.emplace(row.currencyType, row).second) continue;
        Log::Error("[GAME DESIGN] Currency duplicate {}. Check config CurrencyConfig",
                   EnumName(row.currencyType));
    }
}

const Engine::Sprite* GetCurrencyIcon(const Infrastructure::SpriteAtlasService& sprites,
                                      const CurrencyConfig& currencies, CurrencyType type) {
    const CurrencyData* row = currencies.TryGet(type);
    if (!row) {
        Log::Error("[SpriteAtlasService] Sprite is not found for {}. Check 'CurrencyConfig'", EnumName(type));
        return nullptr;
    }
    if (row->iconName.empty()) {
        Log::Error("[SpriteAtlasService] Wrong data in 'CurrencyConfig' for '{}'", EnumName(type));
        return nullptr;
    }
    return sprites.Get(row->iconName);
}

}  // namespace Features::Economy
