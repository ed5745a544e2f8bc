#include "quarrow/gameplay/second_chance/ResurrectConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

void ResurrectConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<ResurrectDataConfig>(json);
}

const CurrencyResurrectData* ResurrectConfig::GetCurrencyResurrectData(LoseReason loseReason,
                                                                       LevelDifficulty difficulty,
                                                                       int currencyResurrectNumber) const {
    for (const CurrencyResurrectData& row : data_.currencyResurrectDatas) {
        if (row.loseReason == loseReason && row.levelDifficulty == difficulty &&
            row.currencyResurrectNumber == currencyResurrectNumber)
            return &row;
    }
    return nullptr;
}

}  // namespace Features::Level
