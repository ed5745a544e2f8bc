#include "quarrow/economy/lives/LifeConfiguration.h"

#include "engine/json/Json.h"

namespace Features::Economy {

void LifeConfiguration::ReplaceData(std::string_view json) {
    auto rules = Engine::FromJson<LifeRules>(json);
    if (rules.lifeCooldownSec <= 0) throw std::invalid_argument("lives need some time to come back");
    rules_ = rules;
}

}  // namespace Features::Economy
