#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

void ObjectSpawnConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<ObjectSpawnDataConfig>(json);
}

}  // namespace Features::Level
