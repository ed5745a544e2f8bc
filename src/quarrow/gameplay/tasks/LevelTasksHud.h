// What is still to be eaten in this level: a tray with a slot for each kind.
#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/words/CollectableType.h"

namespace Engine {
class CanvasGroup;
}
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
    LevelTasksHud(Engine::SceneObject& contentRoot, Engine::CanvasGroup& fading,
                  Infrastructure::Icon& difficultyIcon)
        : contentRoot_(contentRoot), fading_(fading), difficultyIcon_(difficultyIcon) {}

    // Shows the list.
    void Initialize(const TaskList& tasks, const CollectablesConfig& collectables,
                    const std::string& difficultyPicture);
    void Deinitialize();

    // Where icons of the kind land. The kind must be on the list.
    Engine::RectTransform& GetIconRect(CollectableType itemType) const;
    // Kinds without a slot change nothing.
    void RefreshState(CollectableType itemType, int currentCount, bool withFx);

private:
    // The last slot takes the tray along.
    void ShrinkTray();
    void HideEmptyTray();

    Engine::SceneObject& contentRoot_;
    Engine::CanvasGroup& fading_;
    Infrastructure::Icon& difficultyIcon_;
    std::map<CollectableType, TasksSlotUI*> slots_;
    size_t leaving_ = 0;  // slots
    Engine::Subscriptions closing_;
    Infrastructure::BroTweenSafe shrinking_;
};

LevelTasksHud& BuildLevelTasksHud(Engine::SceneObject& hud);

}  // namespace Features::Level
