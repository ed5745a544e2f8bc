#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"

namespace Features::LevelSequence {

using namespace Engine;

namespace {

void AddIds(const std::vector<LevelSequenceData>& rows, std::vector<std::string>& ids) {
    for (size_t i = 0; i < rows.size(); ++i) {
        const std::string& id = rows[i].levelId;
        if (id.empty()) {
            Log::Error("LevelSequenceData with index {} is null!", i + 1);
        } else if (std::ranges::find(ids, id) == ids.end()) {
            ids.push_back(id);
        }
    }
}

}  // namespace

const LevelIntervalData* LevelSequenceConfig::TryGetLevelInterval(int levelIndex) const {
    for (const LevelIntervalData& interval : data_.levelIntervals) {
        if (interval.from <= levelIndex && levelIndex <= interval.to) return &interval;
    }
    return nullptr;
}

std::vector<std::string> LevelSequenceConfig::GetNewLevelsIds() const {
    std::vector<std::string> ids;
    AddIds(data_.newVersionRules, ids);
    return ids;
}

std::vector<std::string> LevelSequenceConfig::GetAllLevelsIds() const {
    std::vector<std::string> ids;
    for (const auto* rows : {&data_.rules, &data_.newVersionRules, &data_.semiUniqueRules,
                             &data_.randomLevelsRules, &data_.optionalLevelsRules, &data_.fallbackLevel}) {
        AddIds(*rows, ids);
    }
    return ids;
}

int LevelSequenceConfig::GetLevelNumber(std::string_view id) const {
    auto found = std::ranges::find(data_.rules, id, &LevelSequenceData::levelId);
    return found == data_.rules.end() ? 0 : static_cast<int>(found - data_.rules.begin()) + 1;
}

void LevelSequenceConfig::ReplaceData(std::string_view json) {
    JsonValue value = JsonValue::Parse(json);
    LevelRulesDataConfig data = FromJson<LevelRulesDataConfig>(value);
    if (data.fallbackLevel.empty())
        throw std::invalid_argument("[LevelDesign] Need to add 1 fallback level to LevelSequenceConfig");
    if (JsonNode count = JsonNode(value)["bannedLevelCount"]; !count.IsNull())
        bannedLevelCount_ = count.AsInt();
    data_ = std::move(data);
}

void SemiUniqueLevelSequenceConfig::ReplaceData(std::string_view json) {
    data_ = FromJson<SemiUniqueLevelRulesDataConfig>(json);
}

}  // namespace Features::LevelSequence
