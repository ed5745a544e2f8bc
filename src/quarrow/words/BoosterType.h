// The boosters. Saved progress and tables hold the numbers.
#pragma once

#include "engine/base/Enum.h"

namespace Features::Boosters {

ENGINE_ENUM(BoosterType, int32_t, None = 0,
            BonusClock = 1,           // before a level: more time
            BoostBottle = 2,          // before a level: experience
            TimeFreeze = 3,           // in a level: the clock stands still
            SizeBooster = 4,          // in a level: larger for a while
            ObjectFinder = 5,         // in a level: shows the nearest task items
            BonusClockWinStreak = 6,  // thrown in by the win streak
            BoostBottleWinStreak = 7, SuperMagnet = 8);

}  // namespace Features::Boosters
