// The words of a level that many features use. Saved progress, level files and tables hold the numbers.
#pragma once

#include "engine/base/Enum.h"

namespace Features::Level {

ENGINE_ENUM(LevelDifficulty, int32_t, Default = 0, Hard = 1, VeryHard = 2, Insane = 3);
ENGINE_ENUM(LevelTableSkin, int32_t, Default = 0, Blue = 1, Wood = 2, Grass = 3, Sand = 4, Ice = 5,
            Confetti = 6);
ENGINE_ENUM(LoseReason, int32_t, None = 0, Bomb = 1, Timer = 2, LevelExit = 3);

// The role of a thing on the table.
ENGINE_ENUM(ItemGroup, int32_t,
            Collectable = 0,  // gives experience and counts for tasks
            Damage = 1,       // a bomb
            Booster = 2,      // thrown in by the win streak
            Special = 3,      // counted by the reward track
            Extra = 4);       // spawned besides the level's own things, such as a coin

}  // namespace Features::Level
