// The gifts of a win streak: before a level begins, a rocket flies past the camera and throws boosters onto
// the table. They lie there like all things until the hole eats them, and then they help. A level that goes
// on after the game was closed has those that were left.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Engine {
class ModelLibrary;
class Random;
class RenderWorld;
}  // namespace Engine
namespace Infrastructure {
class CameraService;
class ConfigProvider;
}  // namespace Infrastructure
namespace Features::Boosters {
class BoosterConfig;
class StartBoosters;
class UsedBoosters;
}  // namespace Features::Boosters
namespace Features::Events {
class CollectItemEvent;
}
namespace Features::Level {
class CollectableItem;
class ItemTemplates;
}  // namespace Features::Level
namespace Features::LevelConfiguration {
class LevelCreateManager;
}

namespace Features::WinStreak {

class WinStreakConfig;
class WinStreakSpawnConfig;
class WinStreakStateController;

class WinStreakBonusApplier final : public Infrastructure::ISystemInitializable,
                                    public Infrastructure::ISystemDeinitializable,
                                    public Level::ILevelSessionSavable {
public:
    WinStreakBonusApplier(const Infrastructure::ConfigProvider& configProvider,
                          const WinStreakStateController& streak, Boosters::StartBoosters& startBoosters,
                          const LevelConfiguration::LevelCreateManager& levelCreateManager,
                          Level::ItemTemplates& templates, const Infrastructure::CameraService& camera,
                          const Engine::ModelLibrary& models, Engine::RenderWorld& renderWorld,
                          Engine::Random& random, Boosters::UsedBoosters& usedBoosters,
                          Events::CollectItemEvent& collectItemEvent);

    // Once, when the level is in view. Ends when the rocket is out of it.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const Level::LevelSessionData& sessionData) override;
    void SaveSessionState(Level::LevelSessionData& sessionData) override;

private:
    using CollectableData = LevelConfiguration::CollectableData;

    void ThrowBoosters(Engine::Vec3 from);
    Engine::Task<> FlyToTableAsync(Level::CollectableItem& booster, Engine::Vec3 from, Engine::Vec3 to);
    Engine::Vec3 PickLandingPlace();
    Level::CollectableItem* AddBooster(const CollectableData& data);
    void OnItemCollected(const Level::CollectableItem& item);

    const WinStreakConfig& config_;
    const WinStreakSpawnConfig& spawnConfig_;
    const Boosters::BoosterConfig& boosterConfig_;
    const WinStreakStateController& streak_;
    Boosters::StartBoosters& startBoosters_;
    const LevelConfiguration::LevelCreateManager& levelCreateManager_;
    Level::ItemTemplates& templates_;
    const Infrastructure::CameraService& camera_;
    const Engine::ModelLibrary& models_;
    Engine::RenderWorld& renderWorld_;
    Engine::Random& random_;
    Boosters::UsedBoosters& usedBoosters_;
    Events::CollectItemEvent& collectItemEvent_;

    std::vector<Level::CollectableItem*> sceneBoosters_;  // not eaten yet, in the order of throwing
    std::optional<std::vector<CollectableData>> prevSessionWinStreakObjects_;
    Engine::Subscription collecting_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::WinStreak
