#include "quarrow/live_events/missions/MissionAnimationConfig.h"

#include "engine/json/Json.h"

namespace Features::Missions {

void MissionAnimationConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<Data>(json);
}

void MissionToastNotifierAnimationConfig::ReplaceData(std::string_view json) {
    animations_ = Engine::FromJson<MissionToastNotifierAnimations>(json);
}

}  // namespace Features::Missions
