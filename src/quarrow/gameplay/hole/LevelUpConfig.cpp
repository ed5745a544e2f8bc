#include "quarrow/gameplay/hole/LevelUpConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

std::vector<int> LevelUpConfig::GetPoints() const {
    std::vector<int> points;
    for (const LevelUpData& row : configData_.config) points.push_back(row.points);
    return points;
}

void LevelUpConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<LevelUpDataConfig>(json);
}

}  // namespace Features::Level
