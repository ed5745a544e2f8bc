// Which level is played at which index, and how: first the designed ones in their order, then known ones in
// other dress, then picks by chance without end, in a rhythm of difficulties. An update may put a run of new
// levels in where the player stands. LevelService asks for each level; nobody else needs to.
#pragma once

#include <map>
#include <string>

#include "quarrow/gameplay/level_service/LevelProgress.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/level_service/ShuffledSelector.h"

namespace Infrastructure {
class ConfigProvider;
}

namespace Features::LevelSequence {

ENGINE_ENUM(LevelBlock, int32_t, Original = 0, SemiUnique = 1, Random = 2, NewLevel = 3);

// What the order chose for an index.
struct CurrentLevelSequenceInfo {
    LevelBlock block{};
    int blockIndex = 0;  // of the known levels that come again; -1 elsewhere
    std::string id;
    LevelTableSkin skin{};
    float timeReducePercent = 0;
    float timeOverride = -1;
    LevelDifficulty difficulty{};

    // Whether skin, difficulty and time of the choice count, not those of the level.
    bool ReplacesLevelSettings() const {
        return block == LevelBlock::SemiUnique || block == LevelBlock::Random;
    }
    // The seconds to play with: less when the choice says so, in steps of five.
    float AdjustTime(float levelTime) const;
};

class LevelOrder {
public:
    LevelOrder(const Infrastructure::ConfigProvider& configProvider, Engine::Random& random);

    // Once, when the tables are final.
    void BuildRandomPickers();

    // An unfinished level goes on, whatever the order says. The level may differ each time it is asked for
    // another index: what was played lately is left out.
    CurrentLevelSequenceInfo Choose(int index, const std::string& unfinishedLevelId,
                                    const NewLevelsData& newLevels,
                                    const std::vector<std::string>& bannedLevels);
    // Beyond the lists whose order is set.
    bool IsSequenceOff(int index) const;
    // Notices that the list of new levels has changed, and where the player was.
    void UpdateNewLevelsData(int newIndex, NewLevelsData& newLevels) const;

    const LevelSequenceConfig& Lists() const { return lists_; }

private:
    using Picker = ShuffledSelector<LevelSequenceData>;

    LevelBlock BlockOf(int index, const NewLevelsData& newLevels) const;
    LevelDifficulty RandomDifficulty(int index) const;
    Picker* FindPicker(LevelDifficulty difficulty);

    const LevelSequenceConfig& lists_;
    const SemiUniqueLevelSequenceConfig& semiUnique_;
    Engine::Random& random_;
    std::map<LevelDifficulty, Picker> pickers_;
};

}  // namespace Features::LevelSequence
