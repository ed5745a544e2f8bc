// The soft currencies, and a saved balance of one.
#pragma once

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Features::Economy {

ENGINE_ENUM(CurrencyType, int32_t, None = 0, Coins = 1, Life = 2);

struct CurrencyAmountSave {
    CurrencyType currencyType{};
    int32_t amount = 0;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("currencyType", &CurrencyAmountSave::currencyType),
                                 Engine::Field("amount", &CurrencyAmountSave::amount));
    }
};

}  // namespace Features::Economy
