#include "quarrow/live_events/season_pass/SeasonPassAnimationConfig.h"

#include "engine/json/Json.h"

namespace Features::SeasonPass {

void SeasonPassAnimationConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<Data>(json);
}

}  // namespace Features::SeasonPass
