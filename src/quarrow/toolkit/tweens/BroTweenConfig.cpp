/*
 * Replaces the tween settings as a whole with those parsed from JSON.
 */
#include "quarrow/toolkit/tweens/BroTweenConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void BroTweenConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<BroTweenDataConfig>(json);
}

}  // namespace Infrastructure
