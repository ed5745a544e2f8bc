// The missions of the event that runs: five stages, each opened by the one before. All of them count from the
// event's beginning, also those of stages that are still closed.
#pragma once

#include <span>

#include "engine/base/Event.h"
#include "quarrow/live_events/missions/MissionSaveState.h"

namespace Features::Missions {

struct Mission {
    MissionData data;
    int stageNumber = 0;
    int missionIndex = 0;  // in its stage
    int reward = 0;        // points
    int max = 0;
    int amount = 0;

    bool IsCompleted() const { return amount == max; }
    float Progress() const { return max <= 0 ? 1 : static_cast<float>(amount) / static_cast<float>(max); }
    std::string GetDescription() const;
    std::string GetTooltipText() const;
};

struct MissionCompletedEvent {
    Mission mission;
    int prevAmount;  // before what completed it
};

class MissionStages {
public:
    static constexpr int StagesMax = 5;

    Engine::Event<const MissionCompletedEvent&> OnMissionCompleted;

    void Load(const MissionConfig& config, Engine::DayOfWeek startDay,
              const std::vector<GoalState>& goalStates);
    void Clear() { missions_.clear(); }
    void TrackProgress(MissionType type, int amount);

    // Stage after stage.
    std::span<const Mission> All() const { return missions_; }
    // None for a stage that the table doesn't have.
    std::span<const Mission> OfStage(int stageNumber) const;

private:
    std::vector<Mission> missions_;
};

}  // namespace Features::Missions
