// How long players get for a level. A robot has played it as many different people, with all the time they
// liked (content/levels/played/games.json); the clock is set so that the share of them that content/levels/
// played/aims.json names would have been too slow.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class ConfigProvider;
}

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
    float plain = 0, hard = 0, veryHard = 0, insane = 0;

    float Of(Features::Level::LevelDifficulty sign) const;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("Default", &Aims::plain), Field("Hard", &Aims::hard),
                                 Field("VeryHard", &Aims::veryHard), Field("Insane", &Aims::insane));
    }
};

// `position` counts from 1 in the order of the designed levels; 0 for a level outside it. The clock also
// serves where it is rounded to five seconds, in the endless rest.
float ClockFor(const PlayedLevel& played, const Aims& aims, int position,
               Features::Level::LevelDifficulty difficulty);

// What the games add to the designers' order: the clocks of the known levels that come again, and the levels
// of the endless rest, which are all after the first ten, and the optional ones, whose clock tells the truth
// there too.
void FinishOrder(Features::LevelSequence::LevelRulesDataConfig& order,
                 const std::vector<Features::LevelSequence::SemiUniqueLevelSequenceData>& comeAgain,
                 const std::map<std::string, PlayedLevel>& played, const Aims& aims);

// What a level's sign says, and what the robot's games say.
struct JudgedLevel {
    int number = 0;  // 1 for the player's first
    std::string id;
    Features::Level::LevelDifficulty sign{};
    float seconds = 0;  // the clock
    float tooSlow = 0;  // the share of the people who took longer
    float aim = 0;      // for this sign

    bool IsOff() const;
};

// Every level after the beginners' ten, those of the endless rest where they are first played. `configs`
// has the order.
std::vector<JudgedLevel> JudgeLevels(const Infrastructure::ConfigProvider& configs,
                                     const std::map<std::string, PlayedLevel>& played, const Aims& aims);

}  // namespace Levels
