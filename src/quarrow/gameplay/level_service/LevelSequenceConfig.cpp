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

namespace {

struct ShippedData : LevelRulesDataConfig {
    std::optional<int> bannedLevelCount;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Base<LevelRulesDataConfig>(),
                                 Engine::Field("bannedLevelCount", &ShippedData::bannedLevelCount));
    }
};

}  // namespace

void LevelSequenceConfig::ReplaceData(std::string_view json) {
    auto data = FromJson<ShippedData>(json);
    constexpr const char* Remedy = "[LevelDesign] Need to add 1 fallback level to LevelSequenceConfig";
    if (data.fallbackLevel.empty()) throw std::invalid_argument(Remedy);
    if (data.fallbackLevel.size() > 1) Log::Error("{}; the first one counts", Remedy);
    if (shippedFallbackLevelId_.empty()) shippedFallbackLevelId_ = data.fallbackLevel[0].levelId;
    bannedLevelCount_ = data.bannedLevelCount.value_or(bannedLevelCount_);
    data_ = std::move(data);
}

void SemiUniqueLevelSequenceConfig::ReplaceData(std::string_view json) {
    data_ = FromJson<SemiUniqueLevelRulesDataConfig>(json);
}

}  // namespace Features::LevelSequence
