#include "quarrow/gameplay/hole/CharacterConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

void CharacterConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<CharacterDataConfig>(json);
    bool hasLevels = std::ranges::any_of(data.datas, [](const CharacterData& row) { return row.level >= 1; });
    if (!hasLevels) throw std::invalid_argument("the hole needs a row for at least one size level from 1 on");
    configData_ = std::move(data);
}

}  // namespace Features::Level
