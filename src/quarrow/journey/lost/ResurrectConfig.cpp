#include "quarrow/journey/lost/ResurrectConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {
namespace {

template <class Row>
const Row* Find(const std::vector<Row>& rows, int32_t Row::* number, LoseReason loseReason,
                LevelDifficulty difficulty, int wanted) {
    auto found = std::ranges::find_if(rows, [&](const Row& row) {
        return row.loseReason == loseReason && row.levelDifficulty == difficulty && row.*number == wanted;
    });
    return found == rows.end() ? nullptr : &*found;
}

}  // namespace

void ResurrectConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<ResurrectDataConfig>(json);
}

const CurrencyResurrectData* ResurrectConfig::GetCurrencyResurrectData(LoseReason loseReason,
                                                                       LevelDifficulty difficulty,
                                                                       int currencyResurrectNumber) const {
    return Find(data_.currencyResurrectDatas, &CurrencyResurrectData::currencyResurrectNumber, loseReason,
                difficulty, currencyResurrectNumber);
}

const RewardResurrectData* ResurrectConfig::GetRewardResurrectData(LoseReason loseReason,
                                                                   LevelDifficulty difficulty,
                                                                   int resurrectNumber) const {
    return Find(data_.rewardResurrectDatas, &RewardResurrectData::resurrectNumber, loseReason, difficulty,
                resurrectNumber);
}

}  // namespace Features::Level
