// What it costs to play on after a death, by its reason, the level's difficulty and how often it happened
// before. Without a row there is no such offer.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CurrencyType.h"
#include "quarrow/words/LevelWords.h"

namespace Features::Level {

struct ResurrectFeatureData {
    bool rewardChanceOnlyPayer = false;   // players who never paid get the advertisement always
    bool rewardHideAfterPayment = false;  // no advertisement for some minutes
    int32_t rewardHideAfterPaymentTimeMin = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = ResurrectFeatureData;
        return Engine::FieldList(Field("rewardChanceOnlyPayer", &D::rewardChanceOnlyPayer),
                                 Field("rewardHideAfterPayment", &D::rewardHideAfterPayment),
                                 Field("rewardHideAfterPaymentTimeMin", &D::rewardHideAfterPaymentTimeMin));
    }
};

struct CurrencyResurrectData {
    LoseReason loseReason{};
    LevelDifficulty levelDifficulty{};
    int32_t currencyResurrectNumber = 1;  // of this level, the first is 1
    Economy::CurrencyType currency{};
    int32_t price = 0;
    int32_t resurrectAddedSeconds = 0;  // when time was up

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CurrencyResurrectData;
        return Engine::FieldList(Field("loseReason", &D::loseReason, Engine::AsName),
                                 Field("levelDifficulty", &D::levelDifficulty, Engine::AsName),
                                 Field("currencyResurrectNumber", &D::currencyResurrectNumber),
                                 Field("currency", &D::currency, Engine::AsName), Field("price", &D::price),
                                 Field("resurrectAddedSeconds", &D::resurrectAddedSeconds));
    }
};

// For watching an advertisement.
struct RewardResurrectData {
    LoseReason loseReason{};
    LevelDifficulty levelDifficulty{};
    int32_t resurrectNumber = 1;  // the attempt; revivals of either kind count
    Economy::CurrencyType currency{};
    int32_t price = 0;
    int32_t resurrectAddedSeconds = 0;
    int32_t rewardChance = 100;  // percent

    static constexpr auto Fields() {
        using Engine::Field;
        using D = RewardResurrectData;
        return Engine::FieldList(Field("loseReason", &D::loseReason, Engine::AsName),
                                 Field("levelDifficulty", &D::levelDifficulty, Engine::AsName),
                                 Field("resurrectNumber", &D::resurrectNumber),
                                 Field("currency", &D::currency, Engine::AsName), Field("price", &D::price),
                                 Field("resurrectAddedSeconds", &D::resurrectAddedSeconds),
                                 Field("rewardChance", &D::rewardChance));
    }
};

struct ResurrectDataConfig {
    std::vector<ResurrectFeatureData> featureDatas;
    std::vector<CurrencyResurrectData> currencyResurrectDatas;
    std::vector<RewardResurrectData> rewardResurrectDatas;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = ResurrectDataConfig;
        return Engine::FieldList(Field("featureDatas", &D::featureDatas),
                                 Field("currencyResurrectDatas", &D::currencyResurrectDatas),
                                 Field("rewardResurrectDatas", &D::rewardResurrectDatas));
    }
};

class ResurrectConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // Only the first row is read.
    ResurrectFeatureData Feature() const {
        return data_.featureDatas.empty() ? ResurrectFeatureData() : data_.featureDatas.front();
    }
    // Null when nothing is offered.
    const CurrencyResurrectData* GetCurrencyResurrectData(LoseReason loseReason, LevelDifficulty difficulty,
                                                          int currencyResurrectNumber) const;
    const RewardResurrectData* GetRewardResurrectData(LoseReason loseReason, LevelDifficulty difficulty,
                                                      int resurrectNumber) const;
    void ReplaceData(std::string_view json) override;

private:
    ResurrectDataConfig data_;
};

}  // namespace Features::Level
