// How much more experience each size level of the hole takes.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

struct LevelUpData {
    int32_t level = 0;
    int32_t points = 0;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("level", &LevelUpData::level),
                                 Engine::Field("points", &LevelUpData::points));
    }
};

struct LevelUpDataConfig {
    std::vector<LevelUpData> config;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("config", &LevelUpDataConfig::config));
    }
};

class LevelUpConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<LevelUpData>& Rows() const { return configData_.config; }
    // In the order of the rows, which alone counts.
    std::vector<int> GetPoints() const;

    void ReplaceData(std::string_view json) override;

private:
    LevelUpDataConfig configData_;
};

}  // namespace Features::Level
