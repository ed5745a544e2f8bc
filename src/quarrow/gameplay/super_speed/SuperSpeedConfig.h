// When the hole earns its super speed.
#pragma once

#include <limits>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::SuperSpeed {

struct SuperSpeedData {
    bool isFeatureEnabled = false;
    int32_t announceLevel = std::numeric_limits<int32_t>::max();
    int32_t unlockLevel = std::numeric_limits<int32_t>::max();  // from here on wins count
    int32_t maxWinCount = -1;                                   // so many of them

    static constexpr auto Fields() {
        using Engine::Field;
        using D = SuperSpeedData;
        return Engine::FieldList(
            Field("isFeatureEnabled", &D::isFeatureEnabled), Field("announceLevel", &D::announceLevel),
            Field("unlockLevel", &D::unlockLevel), Field("maxWinCount", &D::maxWinCount));
    }
};

class SuperSpeedConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // A table with any other number of rows than one switches the feature off.
    const SuperSpeedData& Data() const { return data_; }
    void ReplaceData(std::string_view json) override;

private:
    SuperSpeedData data_;
};

}  // namespace Features::SuperSpeed
