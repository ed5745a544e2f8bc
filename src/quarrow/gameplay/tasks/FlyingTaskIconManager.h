// Each bite of a listed kind sends its icon from the hole to the task list; the list counts down when it
// lands.
#pragma once

#include <deque>
#include <map>

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/CollectableType.h"

namespace Engine {
class FrameClock;
}
namespace Infrastructure {
class CameraService;
class ConfigProvider;
class MainUIProvider;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class FloatingIconPool;
class PoolService;
class PoolableFloatingIcon;
}  // namespace Infrastructure::Pool
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class CharacterManager;
class CollectableCurrencyService;
class CollectableItem;
class CollectablesConfig;
class LevelTaskManager;
class LevelTasksHud;

class FlyingTaskIconManager final : public Engine::Referable,
                                    public Infrastructure::ISystemInitializable,
                                    public Infrastructure::ISystemDeinitializable,
                                    public Infrastructure::ISystemTickable {
public:
    // Seconds between two icons of a kind that has one in the air.
    static constexpr float Cooldown = 0.05f;

    FlyingTaskIconManager(const Infrastructure::MainUIProvider& mainUIProvider,
                          const Infrastructure::ConfigProvider& configProvider,
                          const Infrastructure::Pool::PoolService& poolService,
                          const Infrastructure::CameraService& cameraService,
                          const CharacterManager& characterManager,
                          const CollectableCurrencyService& collectableCurrency,
                          LevelTaskManager& taskManager, Events::CollectItemEvent& collectItemEvent,
                          const Engine::FrameClock& clock);

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;

private:
    void OnItemCollected(const CollectableItem& item);
    Infrastructure::Pool::PoolableFloatingIcon* TakeIcon(CollectableType type);
    void FlyIcon(Infrastructure::Pool::PoolableFloatingIcon& icon, CollectableType type);
    void Land(CollectableType type);
    void PlaySfxForUsualItem(CollectableType type);

    const CollectablesConfig& collectables_;
    Infrastructure::Pool::FloatingIconPool& pool_;
    const Infrastructure::CameraService& cameraService_;
    const CharacterManager& characterManager_;
    const CollectableCurrencyService& collectableCurrency_;
    LevelTaskManager& taskManager_;
    LevelTasksHud& taskHud_;
    Events::CollectItemEvent& collectItemEvent_;
    const Engine::FrameClock& clock_;

    // What the icons in the air will show when they land, the next one's first.
    std::map<CollectableType, std::deque<int>> pendingQueue_;
    float poolCd_ = 0;
    Engine::Subscription collecting_;
};

}  // namespace Features::Level
