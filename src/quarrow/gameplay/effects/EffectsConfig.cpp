#include "quarrow/gameplay/effects/EffectsConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

void EffectsConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<EffectsData>(json);
}

}  // namespace Features::Level
