// What the save record keeps of the missions.
#pragma once

#include <vector>

#include "engine/base/DateTime.h"
#include "quarrow/live_events/missions/MissionConfig.h"

namespace Features::Missions {

ENGINE_ENUM(MissionsStateType, int32_t, None = 0, InProgress = 1,
            FinishedTime = 2);  // until the menu has closed it

struct GoalState {
    MissionType missionType{};
    int32_t currentState = 0;  // all that was counted, also beyond the goals

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("t", &GoalState::missionType),
                                 Engine::Field("s", &GoalState::currentState));
    }
};

// Times are seconds of play, 0 for what has not happened.
struct MissionSlotState {
    int32_t stageNumber = 0;
    int32_t index = 0;
    int32_t isClaimed = 0;
    int64_t availableTime = 0;
    int64_t completeTime = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = MissionSlotState;
        return Engine::FieldList(Field("n", &S::stageNumber), Field("i", &S::index),
                                 Field("c", &S::isClaimed), Field("at", &S::availableTime),
                                 Field("ct", &S::completeTime));
    }
};

struct MissionSaveState {
    MissionsStateType currentState{};
    int32_t startCountTimes = 0;  // events so far
    Engine::DateTime endDate;
    std::vector<GoalState> goalStates;
    std::vector<MissionSlotState> slotStates;
    uint8_t rewardClaimedMask = 0;  // a bit for each chest
    int32_t hasProgressToNextReward = 0;
    // What analytics has heard of.
    int32_t announceCount = 0;
    int32_t statePopupOpenCount = 0;
    int32_t chestAvailableNumber = 0;
    int32_t stageNumberAvailable = 0;

    bool IsRewardClaimed(int idx) const { return rewardClaimedMask & Bit(idx); }
    void SetRewardClaimed(int idx) { rewardClaimedMask |= Bit(idx); }

    bool IsSlotClaimed(int stageNumber, int index) const {
        const MissionSlotState* slot = FindSlotState(stageNumber, index);
        return slot && slot->isClaimed;
    }
    const MissionSlotState* FindSlotState(int stageNumber, int index) const {
        auto slot = std::ranges::find_if(slotStates, [&](const MissionSlotState& state) {
            return state.stageNumber == stageNumber && state.index == index;
        });
        return slot == slotStates.end() ? nullptr : &*slot;
    }
    MissionSlotState& GetOrAddSlotState(int stageNumber, int index) {
        if (const MissionSlotState* slot = FindSlotState(stageNumber, index))
            return slotStates[static_cast<size_t>(slot - slotStates.data())];
        return slotStates.emplace_back(MissionSlotState{.stageNumber = stageNumber, .index = index});
    }

    // For a new event.
    void Reset() {
        *this = {.currentState = currentState,
                 .startCountTimes = startCountTimes + 1,
                 .endDate = endDate,
                 .announceCount = announceCount};
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using S = MissionSaveState;
        return Engine::FieldList(
            Field("state", &S::currentState), Field("stct", &S::startCountTimes),
            Field("edt", &S::endDate, Engine::AsUnixSeconds), Field("gst", &S::goalStates),
            Field("sst", &S::slotStates), Field("rcl", &S::rewardClaimedMask),
            Field("pnr", &S::hasProgressToNextReward), Field("ancnt", &S::announceCount),
            Field("opcnt", &S::statePopupOpenCount), Field("chAvl", &S::chestAvailableNumber),
            Field("stna", &S::stageNumberAvailable));
    }

private:
    static uint8_t Bit(int idx) {
        if (idx < 0 || idx > 7) throw std::out_of_range("Reward index must be in range [0..7].");
        return static_cast<uint8_t>(1u << static_cast<unsigned>(idx));
    }
};

}  // namespace Features::Missions
