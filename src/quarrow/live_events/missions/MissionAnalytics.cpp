#include "quarrow/live_events/missions/MissionAnalytics.h"

#include "quarrow/core/time/AppTimeTracker.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/live_events/missions/MissionRewardController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"

namespace Features::Missions {

using Infrastructure::JsonUtils::CreateValue;

namespace {

std::string Object(std::string fields) {
    fields.insert(0, "{");
    Infrastructure::JsonUtils::AppendLast(fields, '}', ',');
    return fields;
}

// WinLevelsFirstTry: win_levels_first_try
std::string SnakeCase(std::string_view name) {
    std::string words;
    for (const char letter : name) {
        const bool isCapital = letter >= 'A' && letter <= 'Z';
        if (isCapital && !words.empty()) words += '_';
        words += isCapital ? static_cast<char>(letter - 'A' + 'a') : letter;
    }
    return words;
}

std::string Describe(const Mission& mission) {
    constexpr int MissionsPerStage = 4;
    return Object(
        CreateValue("name", SnakeCase(Engine::EnumName(mission.data.type))) +
        CreateValue("type", "missions") + CreateValue("stage", mission.stageNumber) +
        CreateValue("number", mission.missionIndex + 1 + MissionsPerStage * (mission.stageNumber - 1)) +
        CreateValue("target", mission.max));
}

}  // namespace

void MissionAnalytics::Send(std::string_view event, int64_t number2, std::string extra) {
    if (cycleId_.empty()) return;
    analytics_.SendEvent(event, {.tag = cycleId_,
                                 .number1 = event == "missions_announced" ? 0 : state_->startCountTimes,
                                 .number2 = number2,
                                 .extra1 = extra,
                                 .extra2 = contextCreator_.GetMainContext()});
}

int64_t MissionAnalytics::SecondsSince(int64_t time) const {
    return time > 0 ? appTimeTracker_.GetTotalFocusedSeconds() - time : 0;
}

void MissionAnalytics::SendAnnounced() {
    if (cycleId_.empty() || state_->announceCount > 0) return;
    ++state_->announceCount;
    Send("missions_announced");
}

void MissionAnalytics::SendStatePopupFirstOpen() {
    if (std::exchange(state_->statePopupOpenCount, 1) == 0) Send("missions_screen_first_open");
}

void MissionAnalytics::SendFinished() {
    int completed = 0, completedStages = 0;
    for (const Mission& mission : stages_.All()) completed += mission.IsCompleted();
    for (int stage = 1; stage <= MissionStages::StagesMax; ++stage) {
        const auto missions = stages_.OfStage(stage);
        completedStages += !missions.empty() && std::ranges::all_of(missions, &Mission::IsCompleted);
    }
    auto field = [](const char* name, int value) { return CreateValue(name, std::to_string(value)); };
    Send("missions_cycle_finished", 0,
         Object(field("final_event_progress", rewards_.GetCurrentProgress()) +
                field("stages_completed", completedStages) + field("tasks_completed", completed) +
                field("chests_available", rewards_.GetUnclaimedRewardCount()) +
                field("chests_collected", rewards_.GetClaimedRewardCount()) +
                field("completed", completed == static_cast<int>(stages_.All().size()))));
}

void MissionAnalytics::SendStageAvailable(int stageNumber) {
    const auto missions = stages_.OfStage(stageNumber);
    if (state_->stageNumberAvailable >= stageNumber || missions.empty()) return;
    state_->stageNumberAvailable = stageNumber;
    for (const Mission& mission : missions) {
        state_->GetOrAddSlotState(stageNumber, mission.missionIndex).availableTime =
            appTimeTracker_.GetTotalFocusedSeconds();
        Send("quest_available", 0, Describe(mission));
    }
}

void MissionAnalytics::SendMissionCompleted(const Mission& mission) {
    MissionSlotState& slot = state_->GetOrAddSlotState(mission.stageNumber, mission.missionIndex);
    slot.completeTime = appTimeTracker_.GetTotalFocusedSeconds();
    Send("quest_done", SecondsSince(slot.availableTime), Describe(mission));
}

void MissionAnalytics::SendMissionClaimed(const Mission& mission) {
    const MissionSlotState& slot = state_->GetOrAddSlotState(mission.stageNumber, mission.missionIndex);
    Send("quest_reward_claimed", SecondsSince(slot.completeTime), Describe(mission));
    auto isClaimed = [this](const Mission& other) {
        return state_->IsSlotClaimed(other.stageNumber, other.missionIndex);
    };
    if (std::ranges::all_of(stages_.All(), isClaimed)) {
        const int64_t first =
            std::ranges::min(state_->slotStates, {}, &MissionSlotState::availableTime).availableTime;
        Send("all_quests_completed", SecondsSince(first), Object(CreateValue("type", "missions")));
    }
}

void MissionAnalytics::SendRewardsAvailable() {
    for (const int last = rewards_.GetUnclaimedRewardLastIdx() + 1; state_->chestAvailableNumber < last;)
        Send("missions_chest_available", ++state_->chestAvailableNumber);
}

void MissionAnalytics::SendRewardClaimed(int rewardIdx, bool isManualTap) {
    Send("missions_chest_collected", rewardIdx + 1, isManualTap ? "claim" : "force");
}

}  // namespace Features::Missions
