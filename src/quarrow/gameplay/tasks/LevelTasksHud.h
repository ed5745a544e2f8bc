// What is still to be eaten in this level: a tray with a slot for each kind.
#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/words/CollectableType.h"

namespace Infrastructure {
class Icon;
}

namespace Features::Level {

class CollectablesConfig;
class TasksSlotUI;

// Kinds with how many are left, in the order of the level's list.
using TaskList = std::vector<std::pair<CollectableType, int>>;

class LevelTasksHud final : public Engine::Component {
public:
    LevelTasksHud(Engine::SceneObject& contentRoot, Infrastructure::Icon& difficultyIcon)
        : contentRoot_(contentRoot), difficultyIcon_(difficultyIcon) {}

    // Shows the list.
    void Initialize(const TaskList& tasks, const CollectablesConfig& collectables,
                    const std::string& difficultyPicture);
    void Deinitialize();

    // Where icons of the kind land. The kind must be on the list.
    Engine::RectTransform& GetIconRect(CollectableType itemType) const;
    // Kinds without a slot change nothing.
    void RefreshState(CollectableType itemType, int currentCount, bool withFx);

private:
    void HideEmptyTray();

    Engine::SceneObject& contentRoot_;
    Infrastructure::Icon& difficultyIcon_;
    std::map<CollectableType, TasksSlotUI*> slots_;
    Engine::Subscriptions closing_;
};

LevelTasksHud& BuildLevelTasksHud(Engine::SceneObject& hud);

}  // namespace Features::Level
