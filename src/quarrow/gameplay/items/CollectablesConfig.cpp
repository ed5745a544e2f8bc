#include "quarrow/gameplay/items/CollectablesConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

const CollectablesData* CollectablesConfig::TryGet(CollectableType type) const {
    auto found = grouped_.find(type);
    return found == grouped_.end() ? nullptr : &found->second;
}

void CollectablesConfig::Add(const CollectablesData& row) {
    configData_.config.push_back(row);
    grouped_.emplace(row.type, row);
}

std::string CollectablesConfig::IconName(CollectableType type) const {
    const CollectablesData* row = TryGet(type);
    return row ? row->iconName : Engine::EnumName(type);
}

std::string CollectablesConfig::ResurrectIconName(CollectableType type) const {
    const CollectablesData* row = TryGet(type);
    return row && !row->iconResurrectName.empty() ? row->iconResurrectName : IconName(type);
}

int CollectablesConfig::GetBombReduceCount(int currentLevelLoseCount) const {
    int best = 0;
    for (const BombReduceData& row : configData_.bombReduceData) {
        if (row.loseCount == currentLevelLoseCount) return row.reduceCount;
        if (row.loseCount < currentLevelLoseCount) best = std::max(best, row.reduceCount);
    }
    return best;
}

void CollectablesConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<CollectablesDataConfig>(json);
}

void CollectablesConfig::Initialize() {
    grouped_.clear();
    for (const CollectablesData& row : configData_.config) grouped_.emplace(row.type, row);
}

}  // namespace Features::Level
