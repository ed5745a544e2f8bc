// What is to be eaten in a level: all things of the listed kinds. Counts go down with each bite; the level is
// won when the icon of the last one has landed on the task list while there is time left.
//
// Nobody wins with a bomb in the stomach: from its bite on nothing completes the level until a second chance
// (HandleRevival). And whoever has won can't die any more: ask IsCompleted before ending a level as lost.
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
class CollectItemEvent;
class TaskCompleteTutorialEvent;
}  // namespace Features::Events
namespace Features::LevelConfiguration {
class ILevelSource;
}

namespace Features::Level {

class DifficultySkinConfiguration;
class ItemCollectManager;
class LevelTimeManager;

class LevelTaskManager final : public Infrastructure::ISystemInitializable,
                               public Infrastructure::ISystemDeinitializable,
                               public Infrastructure::IStateReporter,
                               public ILevelSessionSavable {
public:
    static constexpr const char* TAG = "LevelTaskManager";

    LevelTaskManager(const LevelConfiguration::ILevelSource& levelSource,
                     const ItemCollectManager& itemCollectManager, LevelTimeManager& levelTimeManager,
                     const Infrastructure::ConfigProvider& configProvider,
                     const Infrastructure::MainUIProvider& mainUIProvider,
                     const Infrastructure::BuildInformationService& buildInformation,
                     Events::CollectItemEvent& collectItemEvent,
                     Events::AllTaskCompleteEvent& allCompleteEvent,
                     Events::TaskCompleteTutorialEvent& taskCompleteTutorialEvent);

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
    // The clock stops with the bite that finishes the list, not when its icon lands.
    void PrepareLastItemCollection();
    // An icon has landed that shows `currentCount`.
    void TryCompleteTask(CollectableType itemType, int currentCount);
    // Completes a level that has nothing left to eat as soon as it is played.
    void ExecuteScheduled();
    void HandleRevival();

    bool IsCompleted() const { return allTaskCompletedSent_; }

private:
    TaskList ReadTasks() const;
    const TaskList::value_type* Find(CollectableType itemType) const;
    void Complete();

    const LevelConfiguration::ILevelSource& levelSource_;
    const ItemCollectManager& itemCollectManager_;
    LevelTimeManager& levelTimeManager_;
    const CollectablesConfig& collectablesConfig_;
    const DifficultySkinConfiguration& difficultySkins_;
    LevelTasksHud& taskHud_;
    const Infrastructure::BuildInformationService& buildInformation_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::AllTaskCompleteEvent& allCompleteEvent_;
    Events::TaskCompleteTutorialEvent& taskCompleteTutorialEvent_;

    TaskList currentTasks_;
    std::optional<std::map<CollectableType, int>> prevSessionTasks_;
    bool hasEatenBomb_ = false;
    bool allTaskCompletedSent_ = false;
    bool isInit_ = false;
    Engine::Subscription eating_;
};

}  // namespace Features::Level
