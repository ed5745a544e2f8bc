#include "quarrow/gameplay/tasks/LevelTaskManager.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Engine;
using LevelConfiguration::LevelData;
using LevelConfiguration::LevelParseException;

LevelTaskManager::LevelTaskManager(const LevelConfiguration::ILevelSource& levelSource,
                                   const ItemCollectManager& itemCollectManager,
                                   LevelTimeManager& levelTimeManager,
                                   const Infrastructure::ConfigProvider& configProvider,
                                   const Infrastructure::MainUIProvider& mainUIProvider,
                                   const Infrastructure::BuildInformationService& buildInformation,
                                   Events::CollectItemEvent& collectItemEvent,
                                   Events::AllTaskCompleteEvent& allCompleteEvent,
                                   Events::TaskCompleteTutorialEvent& taskCompleteTutorialEvent)
    : levelSource_(levelSource),
      itemCollectManager_(itemCollectManager),
      levelTimeManager_(levelTimeManager),
      collectablesConfig_(configProvider.Get<CollectablesConfig>()),
      difficultySkins_(configProvider.Get<DifficultySkinConfiguration>()),
      taskHud_(mainUIProvider.Hud().Part<LevelTasksHud>()),
      buildInformation_(buildInformation),
      collectItemEvent_(collectItemEvent),
      allCompleteEvent_(allCompleteEvent),
      taskCompleteTutorialEvent_(taskCompleteTutorialEvent) {}

void LevelTaskManager::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSessionTasks_ = sessionData.tasks;
}
void LevelTaskManager::SaveSessionState(LevelSessionData& sessionData) {
    sessionData.tasks = {currentTasks_.begin(), currentTasks_.end()};
}

void LevelTaskManager::ReportState(JsonWriter& json) const {
    if (!isInit_) return;
    json.Name("tasks").BeginObject();
    for (auto [type, count] : currentTasks_) json.Name(EnumName(type)).Value(count);
    json.EndObject();
}

void LevelTaskManager::Initialize() {
    if (isInit_) return;
    isInit_ = true;
    allTaskCompletedSent_ = hasEatenBomb_ = false;
    currentTasks_ = ReadTasks();
    taskHud_.Initialize(
        currentTasks_, collectablesConfig_,
        difficultySkins_.GetDifficultySkin(levelSource_.GetCurrentLevelData().difficulty).difficultyIcon);
    eating_ = collectItemEvent_.Subscribe(
        [this](const CollectableItem* item) { hasEatenBomb_ |= item->Group() == ItemGroup::Damage; });
}

void LevelTaskManager::Deinitialize() {
    if (!isInit_) return;
    isInit_ = false;
    eating_.Dispose();
    taskHud_.Deinitialize();
    currentTasks_.clear();
}

TaskList LevelTaskManager::ReadTasks() const {
    const LevelData& level = levelSource_.GetCurrentLevelData();
    std::vector<CollectableType> listed;
    try {
        listed = LevelConfiguration::LevelUtil::GetTaskOrThrow(TAG, level.id, level.taskJson);
    } catch (const LevelParseException& error) {
        Log::Error("{}",
                   LevelParseException(TAG, level.id,
                                       fmt::format("OK. Exception handled: '[{}] {}'. Tasks are empty. Force "
                                                   "complete level on tap screen. Build: {}",
                                                   error.RequesterTag(), error.ErrorMessage(),
                                                   buildInformation_.GetBuildInfo()))
                       .what());
    }
    // Only what lies on the table can be asked for; a resumed level counts on.
    auto left = prevSessionTasks_ ? *prevSessionTasks_ : itemCollectManager_.GetGroupedCount();
    TaskList tasks;
    for (CollectableType type : listed) {
        if (auto found = left.extract(type)) tasks.emplace_back(type, found.mapped());
    }
    // The list may have changed since.
    if (prevSessionTasks_) tasks.insert(tasks.end(), left.begin(), left.end());
    return tasks;
}

const TaskList::value_type* LevelTaskManager::Find(CollectableType itemType) const {
    auto found = std::find_if(currentTasks_.begin(), currentTasks_.end(),
                              [&](const auto& task) { return task.first == itemType; });
    return found == currentTasks_.end() ? nullptr : &*found;
}

std::vector<CollectableType> LevelTaskManager::GetCurrentTasks() const {
    std::vector<CollectableType> kinds;
    for (const auto& task : currentTasks_) kinds.push_back(task.first);
    return kinds;
}

void LevelTaskManager::CollectTaskItem(CollectableType itemType, int collectAmount) {
    for (auto& [type, count] : currentTasks_) {
        if (type == itemType) count -= collectAmount;
    }
    std::erase_if(currentTasks_, [](const auto& task) { return task.second <= 0; });
}

void LevelTaskManager::PrepareLastItemCollection() {
    if (currentTasks_.empty()) levelTimeManager_.StopTimer(false);
}

void LevelTaskManager::TryCompleteTask(CollectableType itemType, int currentCount) {
    if (currentCount > 0) return;
    taskCompleteTutorialEvent_.Execute(itemType);
    if (!levelTimeManager_.TimeIsOff()) Complete();
}

void LevelTaskManager::ExecuteScheduled() {
    Complete();
}

void LevelTaskManager::HandleRevival() {
    hasEatenBomb_ = false;
    Complete();
}

void LevelTaskManager::Complete() {
    if (allTaskCompletedSent_ || hasEatenBomb_ || !currentTasks_.empty()) return;
    allTaskCompletedSent_ = true;
    allCompleteEvent_.Execute();
}

}  // namespace Features::Level
