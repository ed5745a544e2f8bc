#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

const ObjectSpawnData* ObjectSpawnConfig::TryGet(CollectableType collectableType) const {
    auto row =
        std::ranges::find(configData_.objectSpawnDatas, collectableType, &ObjectSpawnData::collectableType);
    return row == configData_.objectSpawnDatas.end() ? nullptr : &*row;
}

void ObjectSpawnConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<ObjectSpawnDataConfig>(json);
}

}  // namespace Features::Level
