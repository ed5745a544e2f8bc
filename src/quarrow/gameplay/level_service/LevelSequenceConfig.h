// The lists from which the order of the levels is made: the designed levels one after another, the new ones
// that an update brings, and the pool of the endless rest. LevelOrder reads them.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/LevelWords.h"

namespace Features::LevelSequence {

using Features::Level::LevelDifficulty;
using Features::Level::LevelTableSkin;

struct LevelSequenceData {
    int32_t number = 0;   // for designers
    std::string levelId;  // empty for a missing row (a null in the list)
    LevelDifficulty levelDifficulty{};

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("n", &LevelSequenceData::number),
                                 Field("id", &LevelSequenceData::levelId),
                                 Field("ld", &LevelSequenceData::levelDifficulty));
    }
};

// Other times for the levels from one index to another, both included.
struct LevelIntervalData {
    int32_t from = 0;
    int32_t to = 0;
    float timeReducePercent = 0;
    float timeOverride = -1;  // seconds; -1: none

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LevelIntervalData;
        return Engine::FieldList(Field("from", &D::from), Field("to", &D::to),
                                 Field("timeReducePercent", &D::timeReducePercent),
                                 Field("timeOverride", &D::timeOverride));
    }
};

struct LevelRulesDataConfig {
    std::vector<LevelSequenceData> rules;
    std::vector<LevelSequenceData> newVersionRules;
    std::vector<LevelSequenceData> semiUniqueRules;  // for the level tool
    std::vector<LevelSequenceData> randomLevelsRules;
    std::vector<LevelSequenceData> optionalLevelsRules;  // for the level tool
    std::vector<LevelDifficulty> randomLevelsDifficultySequence;
    std::vector<LevelIntervalData> levelIntervals;
    std::vector<LevelSequenceData> fallbackLevel;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LevelRulesDataConfig;
        return Engine::FieldList(
            Field("rules", &D::rules), Field("newVersionRules", &D::newVersionRules),
            Field("semiUniqueRules", &D::semiUniqueRules), Field("randomLevelsRules", &D::randomLevelsRules),
            Field("optionalLevelsRules", &D::optionalLevelsRules),
            Field("randomLevelsDifficultySequence", &D::randomLevelsDifficultySequence),
            Field("levelIntervals", &D::levelIntervals), Field("fallbackLevel", &D::fallbackLevel));
    }
};

class LevelSequenceConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<LevelSequenceData>& LevelSequence() const { return data_.rules; }
    const std::vector<LevelSequenceData>& NewLevelSequence() const { return data_.newVersionRules; }
    const std::vector<LevelSequenceData>& RandomLevelRules() const { return data_.randomLevelsRules; }
    const std::vector<LevelDifficulty>& RandomLevelsDifficultySequence() const {
        return data_.randomLevelsDifficultySequence;
    }
    // The first that covers the index; null when none does.
    const LevelIntervalData* TryGetLevelInterval(int levelIndex) const;
    // Each id once, in the order in which they first appear.
    std::vector<std::string> GetNewLevelsIds() const;
    std::vector<std::string> GetAllLevelsIds() const;
    // 1 for the first of the designed levels, 0 for a level that is none of them.
    int GetLevelNumber(std::string_view id) const;
    std::string FallbackLevelId() const {
        return data_.fallbackLevel.empty() ? "" : data_.fallbackLevel[0].levelId;
    }
    // For an order that names one which this build doesn't have.
    const std::string& ShippedFallbackLevelId() const { return shippedFallbackLevelId_; }
    // After how many others a level may come again in the endless rest.
    int BannedLevelCount() const { return bannedLevelCount_; }

    // "bannedLevelCount" stands in the shipped table only; a text without it keeps the count.
    void ReplaceData(std::string_view json) override;

private:
    LevelRulesDataConfig data_;
    std::string shippedFallbackLevelId_;
    int bannedLevelCount_ = 50;
};

struct SemiUniqueLevelSequenceData {
    int32_t levelIndex = 0;  // for designers; the row's position counts
    int32_t blockIndex = 0;
    std::string levelId;
    LevelTableSkin tableSkin{};
    LevelDifficulty levelDifficulty{};
    float defaultTime = 0;  // for designers

    static constexpr auto Fields() {
        using Engine::Field;
        using D = SemiUniqueLevelSequenceData;
        return Engine::FieldList(Field("levelIndex", &D::levelIndex), Field("blockIndex", &D::blockIndex),
                                 Field("levelId", &D::levelId), Field("tableSkin", &D::tableSkin),
                                 Field("levelDifficulty", &D::levelDifficulty),
                                 Field("defaultTime", &D::defaultTime));
    }
};

struct SemiUniqueLevelRulesDataConfig {
    std::vector<SemiUniqueLevelSequenceData> rules;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("rules", &SemiUniqueLevelRulesDataConfig::rules));
    }
};

// Known levels that come again, each in another dress and with another difficulty.
class SemiUniqueLevelSequenceConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<SemiUniqueLevelSequenceData>& Rules() const { return data_.rules; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    SemiUniqueLevelRulesDataConfig data_;
};

}  // namespace Features::LevelSequence
