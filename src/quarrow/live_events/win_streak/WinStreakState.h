// What the save record keeps of the win streak.
#pragma once

#include "engine/json/JsonFields.h"

namespace Features::WinStreak {

struct WinStreakState {
    int32_t winStreakLevel = 0;
    int32_t startedLevelNumber = 0;
    // Tries at that level; 0 once it was won.
    int32_t levelBeginCount = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = WinStreakState;
        return Engine::FieldList(Field("wl", &S::winStreakLevel), Field("sln", &S::startedLevelNumber),
                                 Field("lbc", &S::levelBeginCount));
    }
};

}  // namespace Features::WinStreak
