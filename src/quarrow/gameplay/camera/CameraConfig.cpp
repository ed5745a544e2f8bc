#include "quarrow/gameplay/camera/CameraConfig.h"

#include "engine/json/Json.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"

namespace Features::Level {

const CameraData& CameraConfig::GetDataByLevel(int level) const {
    return RowOfLevel(configData_.datas, level);
}

void CameraConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<CameraDataConfig>(json);
    bool hasLevels = std::ranges::any_of(data.datas, [](const CameraData& row) { return row.level >= 1; });
    if (!hasLevels)
        throw std::invalid_argument("the camera needs a row for at least one size level from 1 on");
    configData_ = std::move(data);
}

}  // namespace Features::Level
