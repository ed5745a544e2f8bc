// Short texts over the hole: what a bite was worth, and each new size.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
class InputService;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class FloatingTextPool;
class PoolableFloatingText;
class PoolService;
}  // namespace Infrastructure::Pool
namespace Features::Events {
class CollectItemEvent;
class LevelProgressChangeEvent;
struct LevelProgressArgs;
}  // namespace Features::Events

namespace Features::Level {

class CollectableItem;
class CollectablesConfig;
class FlyingTextConfig;

class LevelFlyingTextManager final : public Infrastructure::ISystemInitializable,
                                     public Infrastructure::ISystemDeinitializable {
public:
    LevelFlyingTextManager(const Infrastructure::Pool::PoolService& poolService,
                           const Infrastructure::ConfigProvider& configProvider,
                           const Infrastructure::InputService& inputService,
                           Events::CollectItemEvent& collectItemEvent,
                           Events::LevelProgressChangeEvent& levelProgressChangeEvent);

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }

private:
    void OnItemCollected(const CollectableItem& item);
    void OnSizeChanged(const Events::LevelProgressArgs& args);
    Engine::Vec2 RandomPlaceForPoints();

    Infrastructure::Pool::FloatingTextPool& pool_;
    const FlyingTextConfig& config_;
    const CollectablesConfig& collectables_;
    const Infrastructure::InputService& inputService_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;
    Engine::Ref<Infrastructure::Pool::PoolableFloatingText> sizeText_;
    Engine::Random random_;  // of its own: what is seen changes nothing in what happens
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
