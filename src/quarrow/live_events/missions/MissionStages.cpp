#include "quarrow/live_events/missions/MissionStages.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/localization/TextOf.h"

namespace Features::Missions {

using Infrastructure::LocalizationService;

std::string Mission::GetDescription() const {
    return Infrastructure::TextOf(data.titleKey, std::to_string(max));
}
std::string Mission::GetTooltipText() const {
    return Infrastructure::TextOf(data.tooltipKey, std::to_string(max));
}

void MissionStages::Load(const MissionConfig& config, Engine::DayOfWeek startDay,
                         const std::vector<GoalState>& goalStates) {
    missions_.clear();
    for (int stage = 1; stage <= StagesMax; ++stage) {
        int index = 0;
        for (const MissionGoal& goal : config.GetPreset(startDay, stage))
            missions_.push_back(
                {config.GetMissionData(goal.type), stage, index++, goal.reward, std::max(goal.goal, 0)});
    }
    for (Mission& mission : missions_) {
        auto saved = std::ranges::find(goalStates, mission.data.type, &GoalState::missionType);
        if (saved != goalStates.end()) mission.amount = std::clamp(saved->currentState, 0, mission.max);
    }
}

void MissionStages::TrackProgress(MissionType type, int amount) {
    for (Mission& mission : missions_) {
        if (mission.data.type != type || mission.IsCompleted()) continue;
        const int before = mission.amount;
        mission.amount += std::clamp(amount, 0, mission.max - before);
        if (mission.IsCompleted()) OnMissionCompleted.Raise({mission, before});
    }
}

std::span<const Mission> MissionStages::OfStage(int stageNumber) const {
    auto range = std::ranges::equal_range(missions_, stageNumber, {}, &Mission::stageNumber);
    return {range.begin(), range.end()};
}

}  // namespace Features::Missions
