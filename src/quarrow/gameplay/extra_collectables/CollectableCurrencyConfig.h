// Which things on the table are money.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CollectableType.h"
#include "quarrow/words/CurrencyType.h"

namespace Features::Level {

struct CollectableCurrencyData {
    CollectableType collectableType{};
    Economy::CurrencyType currencyType{};

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CollectableCurrencyData;
        return Engine::FieldList(Field("collectableType", &D::collectableType, Engine::AsName),
                                 Field("currencyType", &D::currencyType, Engine::AsName));
    }
};

struct CollectableCurrencyDataConfig {
    std::vector<CollectableCurrencyData> collectableCurrencyData;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("collectableCurrencyData",
                                               &CollectableCurrencyDataConfig::collectableCurrencyData));
    }
};

class CollectableCurrencyConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // The first row of the kind, or of the currency; null when there is none.
    const CollectableCurrencyData* TryGet(CollectableType collectableType) const;
    const CollectableCurrencyData* TryGet(Economy::CurrencyType currencyType) const;

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    CollectableCurrencyDataConfig configData_;
};

}  // namespace Features::Level
