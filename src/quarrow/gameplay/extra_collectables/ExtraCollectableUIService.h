// Shows how many of the extra things of a level are eaten. A feature that counts a kind adds its counter when
// the level starts, and calls FloatToUi for each one eaten: the number changes when the icon lands.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/CollectableType.h"

namespace Infrastructure {
class CameraService;
class ConfigProvider;
class MainUIProvider;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class FloatingIconPool;
class PoolService;
}  // namespace Infrastructure::Pool
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class CharacterManager;
class CollectablesConfig;
class ExtraCollectableHud;
class ExtraCollectableSlotUi;
class ExtraItemsUIConfig;

class ExtraCollectableUIService final : public Engine::Referable,
                                        public Infrastructure::ISystemInitializable,
                                        public Infrastructure::ISystemDeinitializable {
public:
    ExtraCollectableUIService(const Infrastructure::MainUIProvider& mainUIProvider,
                              const Infrastructure::ConfigProvider& configProvider,
                              const Infrastructure::Pool::PoolService& poolService,
                              const Infrastructure::CameraService& cameraService,
                              const CharacterManager& characterManager,
                              Events::CollectItemEvent& collectItemEvent);

    void Initialize() override;
    void Deinitialize() override;

    // Kinds that the table does not enable get none; a second call refreshes the counter.
    void AddSlot(CollectableType itemType, int currentCount, int maxCount);
    // Nothing for a kind without a counter.
    void FloatToUi(CollectableType itemType, int currentCount, int maxCount);

private:
    void Land(CollectableType itemType, int currentCount, int maxCount);

    ExtraCollectableHud& hud_;
    const ExtraItemsUIConfig& config_;
    const CollectablesConfig& collectables_;
    Infrastructure::Pool::FloatingIconPool& pool_;
    const Infrastructure::CameraService& cameraService_;
    const CharacterManager& characterManager_;
    Events::CollectItemEvent& collectItemEvent_;
    Engine::Subscription collecting_;
};

}  // namespace Features::Level
