// The player's piece: creates the hole, moves it under the joystick and keeps its size level, which decides how large and
// fast it is.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class FrameClock;
class PhysicsWorld;
class RenderWorld;
class SceneObject;
}  // namespace Engine
namespace Infrastructure {
class ConfigProvider;
class InputService;
}  // namespace Infrastructure
namespace Features::Events {
class CollectItemEvent;
class LevelProgressChangeEvent;
struct LevelProgressArgs;
}  // namespace Features::Events
namespace Features::LevelConfiguration {
class LevelCreateManager;
}

namespace Features::Level {

class CharacterConfig;
class CharacterView;
struct CharacterData;

class CharacterManager final : public Infrastructure::ISystemInitializableAsync,
                               public Infrastructure::ISystemDeinitializable,
                               public Infrastructure::ISystemTickable,
                               public Infrastructure::ISystemFixedTickable {
public:
    CharacterManager(const Infrastructure::ConfigProvider& configProvider, LevelConfiguration::LevelCreateManager& levelCreateManager,
                     Infrastructure::InputService& input, Engine::PhysicsWorld& physics, Engine::RenderWorld& renderWorld,
                     const Engine::FrameClock& clock, Events::CollectItemEvent& collectItemEvent,
                     Events::LevelProgressChangeEvent& levelProgressChangeEvent);

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;
    void Tick() override;
    void FixedTick() override;

    Engine::Vec3 GetPosition() const;
    Engine::SceneObject& GetViewRoot() const;

private:
    void OnLevelProgressChange(const Events::LevelProgressArgs& args);
    void ApplyCurrentRow();

    const CharacterConfig& config_;
    LevelConfiguration::LevelCreateManager& levelCreateManager_;
    Infrastructure::InputService& input_;
    Engine::PhysicsWorld& physics_;
    Engine::RenderWorld& renderWorld_;
    const Engine::FrameClock& clock_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;

    const CharacterData* currentConfigData_ = nullptr;
    CharacterView* characterView_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
