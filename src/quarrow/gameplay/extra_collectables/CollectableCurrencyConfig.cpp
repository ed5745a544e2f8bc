#include "quarrow/gameplay/extra_collectables/CollectableCurrencyConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {
namespace {

template <class Value>
const CollectableCurrencyData* FirstWith(const std::vector<CollectableCurrencyData>& rows, Value value,
                                         Value CollectableCurrencyData::* field) {
    auto row = std::ranges::find(rows, value, field);
    return row == rows.end() ? nullptr : &*row;
}

}  // namespace

const CollectableCurrencyData* CollectableCurrencyConfig::TryGet(CollectableType collectableType) const {
    return FirstWith(configData_.collectableCurrencyData, collectableType,
                     &CollectableCurrencyData::collectableType);
}
const CollectableCurrencyData* CollectableCurrencyConfig::TryGet(Economy::CurrencyType currencyType) const {
    return FirstWith(configData_.collectableCurrencyData, currencyType,
                     &CollectableCurrencyData::currencyType);
}

void CollectableCurrencyConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<CollectableCurrencyDataConfig>(json);
}

}  // namespace Features::Level
