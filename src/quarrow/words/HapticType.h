// Every vibration by name: below 1000 the device's presets, from 1000 on patterns of the game's own.
#pragma once

#include "engine/base/Enum.h"

namespace Infrastructure {

ENGINE_ENUM(HapticType, int16_t, None = -1, Selection = 0, Success = 1, Warning = 2, Failure = 3,
            LightImpact = 4, MediumImpact = 5, HeavyImpact = 6, RigidImpact = 7, SoftImpact = 8,
            CExtraLight = 1000, CExtraPower = 1001, CBzBzClip = 1002);

}  // namespace Infrastructure
