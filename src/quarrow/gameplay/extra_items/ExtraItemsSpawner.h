// Scatters extra things over the table when a level is built, such as coins. They fall into place and are
// eaten like all others, but are no part of the level's content: tasks don't count them.
#pragma once

#include <optional>

#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
}
namespace Features::LevelConfiguration {
class ILevelSource;
class LevelCreateManager;
}  // namespace Features::LevelConfiguration

namespace Features::Level {

class CollectableItem;
class ItemTemplates;
class ObjectSpawnConfig;

class ExtraItemsSpawner final : public Infrastructure::ISystemInitializable,
                                public Infrastructure::ISystemDeinitializable,
                                public ILevelSessionSavable {
public:
    ExtraItemsSpawner(const Infrastructure::ConfigProvider& configProvider,
                      const LevelConfiguration::ILevelSource& levelSource,
                      const LevelConfiguration::LevelCreateManager& levelCreateManager,
                      ItemTemplates& templates, Engine::Random& random);

    void Initialize() override;
    void Deinitialize() override { extraItems_.clear(); }
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;

    // In the order of spawning; eaten ones stay on the list.
    const std::vector<CollectableItem*>& GetItems() const { return extraItems_; }

private:
    using CollectableData = LevelConfiguration::CollectableData;

    std::vector<CollectableData> ScatterAnew();

    const ObjectSpawnConfig& config_;
    const LevelConfiguration::ILevelSource& levelSource_;
    const LevelConfiguration::LevelCreateManager& levelCreateManager_;
    ItemTemplates& templates_;
    Engine::Random& random_;

    std::vector<CollectableItem*> extraItems_;
    std::optional<std::vector<CollectableData>> prevSessionExtraItems_;
};

}  // namespace Features::Level
