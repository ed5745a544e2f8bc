#include "quarrow/core/time/TimeCyclesConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void TimeCyclesConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<TimeCycleDataConfig>(json);
}

}  // namespace Infrastructure
