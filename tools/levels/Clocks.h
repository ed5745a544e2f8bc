// How long players get for a level. A clumsy robot has played it many times with all the time it liked
// (content/levels/played/games.json); the clock is set so that the share of those games that content/levels/
// played/aims.json names would have been too slow.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/words/LevelWords.h"

namespace Levels {

// All games of one level.
struct PlayedLevel {
    std::vector<int> seconds;  // of those that were won, the quickest first
    int bombed = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("seconds", &PlayedLevel::seconds),
                                 Field("bombed", &PlayedLevel::bombed));
    }
};

// Which share of players may run out of time.
struct Aims {
    float firstLevels = 0;  // of the first ten, in place of their own
    float plain = 0, hard = 0, veryHard = 0, insane = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("firstLevels", &Aims::firstLevels), Field("Default", &Aims::plain),
                                 Field("Hard", &Aims::hard), Field("VeryHard", &Aims::veryHard),
                                 Field("Insane", &Aims::insane));
    }
};

// `position` counts from 1 in the order of the designed levels; 0 for a level outside it.
float ClockFor(const PlayedLevel& played, const Aims& aims, int position,
               Features::Level::LevelDifficulty difficulty);

}  // namespace Levels
