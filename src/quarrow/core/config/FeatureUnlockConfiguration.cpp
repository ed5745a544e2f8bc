#include "quarrow/core/config/FeatureUnlockConfiguration.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void FeatureUnlockConfiguration::ReplaceData(std::string_view json) {
    switches_ = Engine::FromJson<Switches>(json);
}

}  // namespace Infrastructure
