// What is to be eaten in a level: all things of the listed kinds. Counts go down with each bite; the last one
// is told at once, and again when its icon has landed on the task list (AllTaskCompleteEvent).
#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/gameplay/tasks/LevelTasksHud.h"

namespace Infrastructure {
class BuildInformationService;
class ConfigProvider;
class MainUIProvider;
}  // namespace Infrastructure
namespace Features::Events {
class AllTaskCompleteEvent;
class TaskCompleteTutorialEvent;
}  // namespace Features::Events
namespace Features::LevelConfiguration {
class ILevelSource;
}

namespace Features::Level {

class DifficultySkinConfiguration;
class ItemCollectManager;

class LevelTaskManager final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable,
                               public Infrastructure::IStateReporter,
                               public ILevelSessionSavable {
public:
    static constexpr const char* TAG = "LevelTaskManager";

    LevelTaskManager(const LevelConfiguration::ILevelSource& levelSource,
                     const ItemCollectManager& itemCollectManager,
                     const Infrastructure::ConfigProvider& configProvider,
                     const Infrastructure::MainUIProvider& mainUIProvider,
                     const Infrastructure::BuildInformationService& buildInformation,
                     Events::AllTaskCompleteEvent& allCompleteEvent,
                     Events::TaskCompleteTutorialEvent& taskCompleteTutorialEvent);

    // With the bite, not when its icon lands.
    Engine::Event<> OnListEaten;

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;
    void ReportState(Engine::JsonWriter& json) const override;

    bool IsTaskItem(CollectableType itemType) const { return Find(itemType) != nullptr; }
    // How many are left of a kind that is still on the list.
    int GetCurrentState(CollectableType itemType) const { return Find(itemType)->second; }
    std::vector<CollectableType> GetCurrentTasks() const;

    void CollectTaskItem(CollectableType itemType, int collectAmount);
    // An icon has landed that shows `currentCount`.
    void TryCompleteTask(CollectableType itemType, int currentCount);
    // Tells of a list that is empty already.
    void ExecuteScheduled();

private:
    TaskList ReadTasks() const;
    const TaskList::value_type* Find(CollectableType itemType) const;

    const LevelConfiguration::ILevelSource& levelSource_;
    const ItemCollectManager& itemCollectManager_;
    const CollectablesConfig& collectablesConfig_;
    const DifficultySkinConfiguration& difficultySkins_;
    LevelTasksHud& taskHud_;
    const Infrastructure::BuildInformationService& buildInformation_;
    Events::AllTaskCompleteEvent& allCompleteEvent_;
    Events::TaskCompleteTutorialEvent& taskCompleteTutorialEvent_;

    TaskList currentTasks_;
    std::optional<std::map<CollectableType, int>> prevSessionTasks_;
    bool isInit_ = false;
};

}  // namespace Features::Level
