// The season pass as designers set it: when it opens, what a won level counts, and what each step pays.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CurrencyType.h"

namespace Features::SeasonPass {

struct SeasonPassFeatureData {
    bool isEnabled = false;
    int32_t showWidgetLevel = 0;  // locked until the next one
    int32_t unlockLevel = 0;
    int32_t giveCountPerLevel = 0;
    bool isAdsOnFreeRewards = false;  // for players without the premium pass

    static constexpr auto Fields() {
        using Engine::Field;
        using D = SeasonPassFeatureData;
        return Engine::FieldList(Field("en", &D::isEnabled), Field("swv", &D::showWidgetLevel),
                                 Field("lv", &D::unlockLevel), Field("count", &D::giveCountPerLevel),
                                 Field("ads", &D::isAdsOnFreeRewards));
    }
};

// What the points beyond the last step are worth to premium players.
struct BonusBankData {
    int32_t convertValue = 1;  // points for one step of the bank
    int32_t multiplier = 0;    // what such a step pays
    int32_t targetCount = 0;   // the most that the bank pays
    std::string topProgressIconName;
    std::string bottomProgressIconName;
    Economy::CurrencyType currencyType = Economy::CurrencyType::Coins;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = BonusBankData;
        return Engine::FieldList(Field("convert", &D::convertValue), Field("apply", &D::multiplier),
                                 Field("max", &D::targetCount), Field("icnt", &D::topProgressIconName),
                                 Field("icnb", &D::bottomProgressIconName),
                                 Field("reward", &D::currencyType));
    }
};

struct SeasonPassRewardData {
    int32_t stepNumber = 0;
    int32_t collectCount = 0;       // points on top of the step before; 0 for a gift to begin with
    std::string rewardJson;         // for every player
    std::string premiumRewardJson;  // with the premium pass

    static constexpr auto Fields() {
        using Engine::Field;
        using D = SeasonPassRewardData;
        return Engine::FieldList(Field("sn", &D::stepNumber), Field("cc", &D::collectCount),
                                 Field("rj", &D::rewardJson), Field("prj", &D::premiumRewardJson));
    }
};

struct SeasonPassFeatureDataConfig {
    std::vector<SeasonPassFeatureData> featureData;  // one row
    std::vector<BonusBankData> bonusBankData;        // one row
    std::vector<SeasonPassRewardData> rewards;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = SeasonPassFeatureDataConfig;
        return Engine::FieldList(Field("featureData", &D::featureData),
                                 Field("bonusBankData", &D::bonusBankData), Field("rewards", &D::rewards));
    }
};

class SeasonPassConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const SeasonPassFeatureData& Feature() const { return configData_.featureData.front(); }
    const BonusBankData& BonusBank() const { return configData_.bonusBankData.front(); }
    // In the order of their steps.
    const std::vector<SeasonPassRewardData>& Rewards() const { return configData_.rewards; }

    void ReplaceData(std::string_view json) override;

private:
    // Switched off until there is a table.
    SeasonPassFeatureDataConfig configData_{.featureData = {{}}, .bonusBankData = {{}}};
};

}  // namespace Features::SeasonPass
