// What gives points for won levels.
#pragma once

#include "engine/base/Enum.h"

namespace Features::Scoring {

ENGINE_ENUM(ScoringFeature, int32_t, None = 0, Competition = 1, SeasonPass = 2);

}  // namespace Features::Scoring
