#include "quarrow/live_events/missions/MissionConfig.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/TableRules.h"

namespace Features::Missions {

void MissionConfig::ReplaceData(std::string_view json) {
    auto data = Infrastructure::ReadFeatureTable(json, data_, &MissionDataConfig::featureDatas);
    if (data.rewards.size() > MaxChests) throw std::invalid_argument("there are more than 8 chests");
    data_ = std::move(data);
}

void MissionConfig::Initialize() {
    cachedStages_.clear();
    for (const MissionGoal& goal : data_.missions)
        cachedStages_[{goal.startDay, goal.stageNumber}].push_back(goal);
    for (const MissionData& row : data_.missionData) cachedData_[row.type] = row;
}

std::vector<MissionGoal> MissionConfig::GetPreset(Engine::DayOfWeek startDay, int stageNumber) const {
    auto preset = cachedStages_.find({startDay, stageNumber});
    if (preset != cachedStages_.end()) return preset->second;
    Engine::Log::Error(
        "[GAME DESIGN] Missions: preset for stage {} with startDay {} not found. Check config MissionConfig",
        stageNumber, Engine::EnumName(startDay));
    return {};
}

MissionData MissionConfig::GetMissionData(MissionType type) const {
    auto row = cachedData_.find(type);
    if (row != cachedData_.end()) return row->second;
    Engine::Log::Error(
        "[GAME DESIGN] Missions: mission data not found for mission type {}. Check config MissionConfig",
        Engine::EnumName(type));
    return {.type = type};
}

std::string MissionConfig::GetRewardTrackIcon(Level::CollectableType item) const {
    auto row =
        std::ranges::find(data_.missionRewardTrackIcons, item, &MissionRewardTrackIcons::collectableType);
    return row == data_.missionRewardTrackIcons.end() ? "" : row->iconId;
}

}  // namespace Features::Missions
