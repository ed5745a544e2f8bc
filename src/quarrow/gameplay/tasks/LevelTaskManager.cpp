#include "quarrow/gameplay/tasks/LevelTaskManager.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_creation/ItemCollectManager.h"
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Engine;
using LevelConfiguration::LevelData;
using LevelConfiguration::LevelParseException;

LevelTaskManager::LevelTaskManager(const LevelConfiguration::ILevelSource& levelSource,
                                   const ItemCollectManager& itemCollectManager,
                                   const Infrastructure::ConfigProvider& configProvider,
                                   const Infrastructure::MainUIProvider& mainUIProvider,
                                   const Infrastructure::BuildInformationService& buildInformation,
                                   Events::AllTaskCompleteEvent& allCompleteEvent,
                                   Events::TaskCompleteTutorialEvent& taskCompleteTutorialEvent)
    : levelSource_(levelSource),
      itemCollectManager_(itemCollectManager),
      collectablesConfig_(configProvider.Get<CollectablesConfig>()),
      difficultySkins_(configProvider.Get<DifficultySkinConfiguration>()),
      taskHud_(mainUIProvider.Hud().Part<LevelTasksHud>()),
      buildInformation_(buildInformation),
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
    currentTasks_ = ReadTasks();
    taskHud_.Initialize(
        currentTasks_, collectablesConfig_,
        difficultySkins_.GetDifficultySkin(levelSource_.GetCurrentLevelData().difficulty).difficultyIcon);
}

void LevelTaskManager::Deinitialize() {
    if (!isInit_) return;
    isInit_ = false;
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
    const bool isDone = std::erase_if(currentTasks_, [](const auto& task) { return task.second <= 0; }) > 0;
    if (isDone && currentTasks_.empty()) OnListEaten.Raise();
}

void LevelTaskManager::TryCompleteTask(CollectableType itemType, int currentCount) {
    if (currentCount > 0) return;
    taskCompleteTutorialEvent_.Execute(itemType);
    ExecuteScheduled();
}

void LevelTaskManager::ExecuteScheduled() {
    if (currentTasks_.empty()) allCompleteEvent_.Execute();
}

}  // namespace Features::Level
