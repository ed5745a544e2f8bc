/*
 * Works out which level belongs to an index. BlockOf says which list the index falls into, and
 * Choose takes the id and settings from there. Beyond the fixed lists, PickFromPool replays the
 * deals since the pool began, so the result follows from index and configuration without any saved
 * state. A changed list of new levels has to go through UpdateNewLevelsData before Choose, since
 * BlockOf relies on the position stored there.
 */
#include "quarrow/gameplay/level_service/LevelOrder.h"

#include <climits>
#include <cmath>
#include <map>
#include <unordered_map>

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/level_service/SeededRandom.h"

namespace Features::LevelSequence {

using namespace Engine;

namespace {

// Part of what players see: another value would reshuffle the pool for those already in it.
constexpr int32_t PoolSeed = 12345;
constexpr int32_t Modulus = INT32_MAX;

int Size(const auto& list) {
    return static_cast<int>(list.size());
}

}  // namespace

SeededRandom::SeededRandom(int32_t seed) {
    // The absolute value of INT32_MIN doesn't fit an int32_t, hence the special case. A seed and
    // its negative give the same numbers.
    int32_t mj = 161803398 - (seed == INT32_MIN ? INT32_MAX : std::abs(seed));
    int32_t mk = 1;
    state_[55] = mj;
    for (int i = 1; i <= 54; ++i) {
        // 21 and 55 share no factor, so each slot from 1 to 54 is filled once: i = 1, 2, 3 give
        // 21, 42, 8. Slot 55 was filled before the loop.
        int ii = 21 * i % 55;
        state_[ii] = mk;
        mk = mj - mk;
        if (mk < 0) mk += Modulus;
        mj = state_[ii];
    }
    for (int pass = 0; pass < 4; ++pass) {
        for (int i = 1; i <= 55; ++i) {
            // Wraps round like the sums of whole numbers everywhere else.
            state_[i] = static_cast<int32_t>(static_cast<uint32_t>(state_[i]) -
                                             static_cast<uint32_t>(state_[1 + (i + 30) % 55]));
            if (state_[i] < 0) state_[i] += Modulus;
        }
    }
}

int SeededRandom::Next(int min, int end) {
    next_ = next_ == 55 ? 1 : next_ + 1;
    nextp_ = nextp_ == 55 ? 1 : nextp_ + 1;
    int32_t value = state_[next_] - state_[nextp_];
    // Keeps the sample below 1, so that `end` is not returned. With min 2 and end 5, a sample of
    // 0.5 gives 2 + int(1.5) = 3.
    if (value == Modulus) --value;
    if (value < 0) value += Modulus;
    state_[next_] = value;
    double sample = static_cast<double>(value) / Modulus;
    return min + static_cast<int>(sample * (static_cast<double>(end) - min));
}

float CurrentLevelSequenceInfo::AdjustTime(float levelTime) const {
    // An override counts as it is, without rounding to fives.
    if (timeOverride > 0) return timeOverride;
    int time = static_cast<int>(std::nearbyint(levelTime * (100 - timeReducePercent) / 100));
    int rest = time % 5;
    // 100 s less 7 percent is 93, with a rest of 3, and becomes 95; less 8 percent it is 92 and
    // becomes 90. Unreduced times are rounded in the same way.
    return static_cast<float>(time - rest + (rest >= 3 ? 5 : 0));
}

LevelOrder::LevelOrder(const Infrastructure::ConfigProvider& configProvider)
    : lists_(configProvider.Get<LevelSequenceConfig>()),
      semiUnique_(configProvider.Get<SemiUniqueLevelSequenceConfig>()) {}

int LevelOrder::PoolBegin() const {
    return Size(lists_.LevelSequence()) + Size(semiUnique_.Rules());
}

bool LevelOrder::IsSequenceOff(int index) const {
    return index >= PoolBegin();
}

LevelBlock LevelOrder::BlockOf(int index, const NewLevelsData& newLevels) const {
    if (index < Size(lists_.LevelSequence())) return LevelBlock::Original;
    // The run of new levels lies over the other blocks and doesn't push them back. If it starts at
    // 120 and has five levels, 125 is what it would have been without the run. A negative index
    // means there is no run.
    if (newLevels.lastUpdateLevelIndex >= 0) {
        int position = index - newLevels.GetFirstNewLevelIndexWithSkip();
        if (position >= 0 && position < Size(lists_.NewLevelSequence())) return LevelBlock::NewLevel;
    }
    return IsSequenceOff(index) ? LevelBlock::Random : LevelBlock::SemiUnique;
}

CurrentLevelSequenceInfo LevelOrder::Choose(int index, const std::string& unfinishedLevelId,
                                            const NewLevelsData& newLevels) const {
    CurrentLevelSequenceInfo choice;
    choice.block = BlockOf(index, newLevels);
    choice.blockIndex = -1;
    if (const LevelIntervalData* interval = lists_.TryGetLevelInterval(index);
        interval && choice.block != LevelBlock::NewLevel) {
        choice.timeOverride = interval->timeOverride;
        choice.timeReducePercent = interval->timeReducePercent;
    }

    switch (choice.block) {
        case LevelBlock::Original:
            choice.id = lists_.LevelSequence()[index].levelId;
            break;
        case LevelBlock::NewLevel:
            choice.id = lists_.NewLevelSequence()[index - newLevels.GetFirstNewLevelIndexWithSkip()].levelId;
            break;
        case LevelBlock::SemiUnique: {
            // The rules follow directly on the designed levels, so the first row belongs to the
            // index just past them.
            const SemiUniqueLevelSequenceData& row =
                semiUnique_.Rules()[index - Size(lists_.LevelSequence())];
            choice.blockIndex = row.blockIndex;
            choice.difficulty = row.levelDifficulty;
            choice.skin = row.tableSkin;
            choice.id = row.levelId;
            break;
        }
        case LevelBlock::Random:
            choice.difficulty = RandomDifficulty(index);
            choice.id = PickFromPool(index);
            break;
    }
    // Replaces the id alone; block, skin, difficulty and times stay those of the index.
    if (!unfinishedLevelId.empty()) choice.id = unfinishedLevelId;
    return choice;
}

// ---- The endless rest

LevelDifficulty LevelOrder::RandomDifficulty(int index) const {
    const auto& pattern = lists_.RandomLevelsDifficultySequence();
    // Counted by the index itself, not from the start of the pool: with a pattern of four, index
    // 150 takes entry 2.
    const auto difficulty = pattern.empty() ? LevelDifficulty::Default : pattern[index % Size(pattern)];
    return std::ranges::count(lists_.RandomLevelRules(), difficulty, &LevelSequenceData::levelDifficulty)
               ? difficulty
               : LevelDifficulty::Default;
}

std::vector<std::string> LevelOrder::PoolOf(LevelDifficulty difficulty) const {
    std::vector<std::string> pool;
    for (const LevelSequenceData& row : lists_.RandomLevelRules()) {
        // Rows without an id are left out here, though RandomDifficulty counts them, so a pool can
        // turn out empty.
        if (row.levelDifficulty == difficulty && !row.levelId.empty()) pool.push_back(row.levelId);
    }
    return pool;
}

// Goes through every index from PoolBegin up to the wanted one, so the work grows with the
// distance into the pool. Each difficulty has its own round, but lastPlayed is shared between
// them.
std::string LevelOrder::PickFromPool(int index) const {
    struct Round {
        std::vector<std::string> left;
        int32_t number = 0;
    };
    std::map<LevelDifficulty, Round> rounds;
    std::unordered_map<std::string, int> lastPlayed;
    int before = 0;
    // `before` runs on through both lists just as the index does, so these places can be compared
    // with `i` below. An id that occurs twice keeps its later place.
    for (const LevelSequenceData& row : lists_.LevelSequence()) lastPlayed[row.levelId] = before++;
    for (const SemiUniqueLevelSequenceData& row : semiUnique_.Rules()) lastPlayed[row.levelId] = before++;

    // All levels since the pool began, as nobody else knows what was played.
    std::string picked;
    for (int i = PoolBegin(); i <= index; ++i) {
        const LevelDifficulty difficulty = RandomDifficulty(i);
        Round& round = rounds[difficulty];
        if (round.left.empty()) {
            round.left = PoolOf(difficulty);
            // Each refill gets a seed of its own: 12345 for the first round of a difficulty, 12346
            // for the second.
            Shuffle(round.left, PoolSeed + round.number++);
        }
        if (round.left.empty()) {  // the fallback level comes, this once
            // Without this, the pick of an earlier index would be returned if this is the last
            // one.
            picked.clear();
            continue;
        }
        auto othersSince = [&](const std::string& id) {
            const auto played = lastPlayed.find(id);
            // The number of levels in between: played at 150 and asked for at 153 gives 2. A level
            // not yet played passes any ban.
            return played == lastPlayed.end() ? INT_MAX : i - played->second - 1;
        };
        auto next = std::ranges::find_if(
            round.left, [&](const std::string& id) { return othersSince(id) >= lists_.BannedLevelCount(); });
        // Everything left in the round is banned, so the level that has waited longest is taken.
        if (next == round.left.end()) next = std::ranges::max_element(round.left, {}, othersSince);
        // The id is moved out before the erase, which would make `next` invalid.
        picked = std::move(*next);
        round.left.erase(next);
        lastPlayed[picked] = i;
    }
    return picked;
}

void LevelOrder::UpdateNewLevelsData(int newIndex, NewLevelsData& newLevels) const {
    std::vector<std::string> ids = lists_.GetNewLevelsIds();
    // Compares content and order, so repeated calls with an unchanged list keep the stored
    // position.
    if (ids == newLevels.lastNewLevelList) return;
    // An emptied list stores -1, which switches the run off in BlockOf.
    newLevels = {ids.empty() ? -1 : newIndex, 0, ids};
    // Positions keep to the rhythm of difficulties.
    int rhythm = Size(lists_.RandomLevelsDifficultySequence());
    // Past the designed levels only: index 153 with a rhythm of four gives 1.
    if (newIndex >= Size(lists_.LevelSequence()) && rhythm > 0)
        newLevels.difficultySkipLevelCount = newIndex % rhythm;
}

}  // namespace Features::LevelSequence
