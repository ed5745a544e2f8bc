// What the save record keeps of the lava quest.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Features::LavaQuest {

ENGINE_ENUM(LQStateType, int32_t, None = 0, ReadyStart = 1, Started = 2,
            FinishedInRuntime = 3,  // the time ran out while the game was open
            LooseCooldown = 4, Complete = 5);
// What the last level has brought and the player has not seen yet.
ENGINE_ENUM(LQScheduledAction, int32_t, None = 0, LevelWin = 1, LevelLoose = 2);

struct LavaQuestState {
    int32_t chainIdx = -1;
    int32_t stepIndex = 0;  // the wins of this run
    LQStateType currentState{};
    LQScheduledAction scheduledAction{};
    int32_t startedLevelNumber = 0;
    int32_t levelBeginCount = 0;  // of that level, since the last win
    Engine::DateTime nextDailyReset;
    Engine::DateTime endDate;                // of the run, or of the pause after a lost one
    std::vector<int32_t> playersFakeCounts;  // one for each step
    int32_t readyStartTimes = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = LavaQuestState;
        return Engine::FieldList(
            Field("chainIdx", &S::chainIdx), Field("stepIndex", &S::stepIndex),
            Field("currentState", &S::currentState), Field("scheduledAction", &S::scheduledAction),
            Field("startedLevelNumber", &S::startedLevelNumber),
            Field("levelBeginCount", &S::levelBeginCount),
            Field("nextDailyReset", &S::nextDailyReset, Engine::AsUnixSeconds),
            Field("endDate", &S::endDate, Engine::AsUnixSeconds),
            Field("playersFakeCounts", &S::playersFakeCounts), Field("readyStartTimes", &S::readyStartTimes));
    }
};

}  // namespace Features::LavaQuest
