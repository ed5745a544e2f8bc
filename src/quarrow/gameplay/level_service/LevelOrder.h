// Which level is played at which index, and how: first the designed ones in their order, then known ones in
// other dress, then a shuffled pool without end, in a rhythm of difficulties. An update may put a run of new
// levels in where the player stands. Only LevelService uses it.
//
// The endless rest goes through all levels of a difficulty before one comes again, each time in another
// order, and none of the last `bannedLevelCount` levels is dealt as long as there is another. The index alone
// decides, so that no restart deals another level.
#pragma once

#include <string>

#include "quarrow/gameplay/level_service/LevelProgress.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"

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
    explicit LevelOrder(const Infrastructure::ConfigProvider& configProvider);

    // An unfinished level goes on, also when the order has changed.
    CurrentLevelSequenceInfo Choose(int index, const std::string& unfinishedLevelId,
                                    const NewLevelsData& newLevels) const;
    // Beyond the lists whose order is set.
    bool IsSequenceOff(int index) const;
    // Notices that the list of new levels has changed, and where the player was.
    void UpdateNewLevelsData(int newIndex, NewLevelsData& newLevels) const;

    const LevelSequenceConfig& Lists() const { return lists_; }

private:
    LevelBlock BlockOf(int index, const NewLevelsData& newLevels) const;
    LevelDifficulty RandomDifficulty(int index) const;
    std::vector<std::string> PoolOf(LevelDifficulty difficulty) const;
    std::string PickFromPool(int index) const;
    // Where the endless rest begins.
    int PoolBegin() const;

    const LevelSequenceConfig& lists_;
    const SemiUniqueLevelSequenceConfig& semiUnique_;
};

}  // namespace Features::LevelSequence
