// The table of the boosters: when players get them, what they do and what they cost.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/BoosterType.h"
#include "quarrow/words/CollectableType.h"

namespace Features::Boosters {

struct BoosterCommonData {
    float preBoosterAnimDelaySec = 0;  // after the level appears, before its start boosters act
    float preBoosterAnimSec = 0;       // what their show takes

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("preBoosterAnimDelaySec", &BoosterCommonData::preBoosterAnimDelaySec),
                                 Field("preBoosterAnimSec", &BoosterCommonData::preBoosterAnimSec));
    }
};

struct BoosterData {
    BoosterType type{};
    int32_t startCount = 0;  // for players who have never had any
    std::string iconName;
    std::string shopIconName;
    std::string infiniteIconName;
    float boostedValue = 0;  // seconds, experience, sizes or things, as the type has it
    int32_t unlockLevel = 0;
    bool isFreeOnUnlockLevel = false;
    std::string nameKey;
    std::string descriptionKey;
    std::string descriptionTutorialKey;
    int32_t buyCount = 0;  // for one price
    int32_t buyPrice = 0;
    float durationSec = 0;  // of those that are used in a level

    static constexpr auto Fields() {
        using Engine::Field;
        using D = BoosterData;
        return Engine::FieldList(
            Field("type", &D::type, Engine::AsName), Field("startCount", &D::startCount),
            Field("iconName", &D::iconName), Field("shopIconName", &D::shopIconName),
            Field("infiniteIconName", &D::infiniteIconName), Field("boostedValue", &D::boostedValue),
            Field("unlockLevel", &D::unlockLevel), Field("isFreeOnUnlockLevel", &D::isFreeOnUnlockLevel),
            Field("nameKey", &D::nameKey), Field("descriptionKey", &D::descriptionKey),
            Field("descriptionTutorialKey", &D::descriptionTutorialKey), Field("buyCount", &D::buyCount),
            Field("buyPrice", &D::buyPrice), Field("durationSec", &D::durationSec));
    }
};

struct WinStreakBoosterData {
    BoosterType type{};
    Level::CollectableType collectableType{};  // the thing that carries it
    float boostedValue = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = WinStreakBoosterData;
        return Engine::FieldList(Field("type", &D::type, Engine::AsName),
                                 Field("collectableType", &D::collectableType, Engine::AsName),
                                 Field("boostedValue", &D::boostedValue));
    }
};

struct StartBoosterDataConfig {
    std::vector<BoosterCommonData> common;  // one row
    std::vector<BoosterData> preBoosters;
    std::vector<BoosterData> inGameBoosters;
    std::vector<WinStreakBoosterData> winStreakBoosters;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = StartBoosterDataConfig;
        return Engine::FieldList(Field("common", &D::common), Field("preBoosters", &D::preBoosters),
                                 Field("inGameBoosters", &D::inGameBoosters),
                                 Field("winStreakBoosters", &D::winStreakBoosters));
    }
};

class BoosterConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const BoosterCommonData& Common() const { return data_.common.front(); }
    const std::vector<BoosterData>& PreBoosters() const { return data_.preBoosters; }
    const std::vector<BoosterData>& InGameBoosters() const { return data_.inGameBoosters; }
    const std::vector<WinStreakBoosterData>& WinStreakBoosters() const { return data_.winStreakBoosters; }

    // Leaves out boosters that stand twice, or where they can't be used.
    void ReplaceData(std::string_view json) override;

private:
    StartBoosterDataConfig data_{.common = {{}}};
};

}  // namespace Features::Boosters
