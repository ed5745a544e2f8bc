// How long players get for a level: what the robot needed (content/levels/played/robot.json), and more of it
// the earlier and the easier the level is.
#pragma once

#include "bake/ContentFile.h"
#include "quarrow/words/LevelWords.h"

namespace Levels {

// `position` counts from 1 in the order of the designed levels; 0 for a level outside it.
float ClockFor(float robotSeconds, int position, Features::Level::LevelDifficulty difficulty);

}  // namespace Levels
