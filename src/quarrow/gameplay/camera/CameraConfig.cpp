#include "quarrow/gameplay/camera/CameraConfig.h"

#include "engine/json/Json.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"

namespace Features::Level {

const CameraData& CameraConfig::GetDataByLevel(int level) const {
    return RowOfLevel(configData_.datas, level);
}

void CameraConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<CameraDataConfig>(json);
    CheckLevels(data.datas, "the camera");
    configData_ = std::move(data);
}

}  // namespace Features::Level
