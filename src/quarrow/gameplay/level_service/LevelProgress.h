// What the save record keeps of the player's way through the levels.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"

namespace Features::Level {

struct LevelStatistics {
    int32_t previousFinisedLevel = 0;  // number of the level won or lost last
    int32_t firstWinCount = 0;         // won at the first attempt
    int32_t totalWinCount = 0;         // the number of the level won last
    int32_t currentWinStreak = 0;
    int32_t maxWinStreak = 0;
    int32_t currentLevelLoseCount = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = LevelStatistics;
        return Engine::FieldList(Field("pfl", &S::previousFinisedLevel), Field("fwc", &S::firstWinCount),
                                 Field("twc", &S::totalWinCount), Field("cws", &S::currentWinStreak),
                                 Field("mws", &S::maxWinStreak), Field("cllc", &S::currentLevelLoseCount));
    }
};

}  // namespace Features::Level

namespace Features::LevelSequence {

// Where the player was when the present list of new levels was first seen.
struct NewLevelsData {
    int32_t lastUpdateLevelIndex = -1;  // -1: there are no new levels
    int32_t difficultySkipLevelCount = 0;
    std::vector<std::string> lastNewLevelList;

    // The index at which the first new level would have been played.
    int GetFirstNewLevelIndexWithSkip() const { return lastUpdateLevelIndex - difficultySkipLevelCount; }

    static constexpr auto Fields() {
        using Engine::Field;
        using D = NewLevelsData;
        return Engine::FieldList(Field("lul", &D::lastUpdateLevelIndex),
                                 Field("dsl", &D::difficultySkipLevelCount),
                                 Field("nll", &D::lastNewLevelList));
    }
};

}  // namespace Features::LevelSequence
