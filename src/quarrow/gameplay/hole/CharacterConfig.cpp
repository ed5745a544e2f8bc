#include "quarrow/gameplay/hole/CharacterConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

void CharacterConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<CharacterDataConfig>(json);
    CheckLevels(data.datas, "the hole");
    configData_ = std::move(data);
}

}  // namespace Features::Level
