#include "quarrow/gameplay/effects/ShadowsConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

void ShadowsConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<ShadowsData>(json);
    if (data.shadowDistance.empty() || data.shadowOff.empty())
        throw std::invalid_argument("the shadows need values for a size level");
    data_ = std::move(data);
}

}  // namespace Features::Level
