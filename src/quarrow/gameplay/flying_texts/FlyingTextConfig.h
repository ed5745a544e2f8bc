// Where texts pop up over the hole, and how large the points of a bite are.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

struct CounterTextData {
    int32_t points = 0;  // what a thing is worth
    float textScale = 1;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("points", &CounterTextData::points),
                                 Engine::Field("textScale", &CounterTextData::textScale));
    }
};

// In units of the screen's design, from its middle.
struct FlyingTextTargetData {
    float counterTextHeight = 0;
    float counterRandPosX = 0;
    float counterRandPosY = 0;
    float inputMultiplierX = 0;  // texts stay behind a hole that moves sideways
    float levelUpTextHeight = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FlyingTextTargetData;
        return Engine::FieldList(
            Field("counterTextHeight", &D::counterTextHeight), Field("counterRandPosX", &D::counterRandPosX),
            Field("counterRandPosY", &D::counterRandPosY), Field("inputMultiplierX", &D::inputMultiplierX),
            Field("levelUpTextHeight", &D::levelUpTextHeight));
    }
};

struct FlyingTextDataConfig {
    std::vector<CounterTextData> textConfig;
    std::vector<FlyingTextTargetData> textTargetConfig;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("textConfig", &FlyingTextDataConfig::textConfig),
                                 Engine::Field("textTargetConfig", &FlyingTextDataConfig::textTargetConfig));
    }
};

class FlyingTextConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // A worth without a row is as large as that of the first one.
    float TextScale(int points) const;
    const FlyingTextTargetData& TextTarget() const { return configData_.textTargetConfig.front(); }

    // Both lists need a row.
    void ReplaceData(std::string_view json) override;

private:
    FlyingTextDataConfig configData_{{{}}, {{}}};
};

}  // namespace Features::Level
