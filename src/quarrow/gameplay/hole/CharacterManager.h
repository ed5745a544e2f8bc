// The player's piece: creates the hole, moves it under the joystick and keeps its size level, which decides
// how large and fast it is. A bomb that it has eaten kills it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/StateReport.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/hole/CharacterMoveController.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Engine {
class FrameClock;
class PhysicsWorld;
class RenderWorld;
class SceneObject;
class UiSystem;
struct RenderView;
}  // namespace Engine
namespace Infrastructure {
class ConfigProvider;
class InputService;
class SystemSettingsConfig;
}  // namespace Infrastructure
namespace Features::Events {
class CollectItemEvent;
class DeathEvent;
class ExperienceAddRequest;
class LevelProgressChangeEvent;
class SecondChanceEvent;
struct ExperienceArgs;
struct LevelProgressArgs;
}  // namespace Features::Events
namespace Features::LevelConfiguration {
class LevelCreateManager;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Level {

class CharacterView;
class CollectableItem;
enum class CharacterViewType : int32_t;

class CharacterManager final : public Infrastructure::ISystemInitializableAsync,
                               public Infrastructure::ISystemDeinitializable,
                               public Infrastructure::ISystemTickable,
                               public Infrastructure::ISystemFixedTickable,
                               public Infrastructure::IStateReporter,
                               public Infrastructure::IEssential,
                               public ILevelSessionSavable {
public:
    CharacterManager(const Infrastructure::ConfigProvider& configProvider,
                     LevelConfiguration::LevelCreateManager& levelCreateManager,
                     Infrastructure::InputService& input, const SuperSpeed::SuperSpeedController& superSpeed,
                     Engine::PhysicsWorld& physics, Engine::RenderWorld& renderWorld,
                     const Engine::RenderView& camera, Engine::UiSystem& ui, const Engine::FrameClock& clock,
                     Events::CollectItemEvent& collectItemEvent,
                     Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                     Events::ExperienceAddRequest& experienceAddRequest, Events::DeathEvent& deathEvent,
                     Events::SecondChanceEvent& secondChanceEvent);

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;
    void Tick() override;
    void FixedTick() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;
    void ReportState(Engine::JsonWriter& json) const override;

    // Where the player sees the hole.
    Engine::Vec3 GetPosition() const;
    Engine::SceneObject& GetViewRoot() const;
    // Its present size, with what boosters add.
    int GetLevel() const { return level_; }
    // A bomb does nothing in the first moment of a second chance: it fell in before, or lay too near to be avoided.
    bool IsKilledBy(const CollectableItem& item) const;
    // The way to the next size.
    void SetProgressSlider(float progress01, bool smooth);

private:
    struct PrevSession {
        int size;
        float progress01;
        Engine::Vec3 pos;
    };

    void OnLevelProgressChange(const Events::LevelProgressArgs& args);
    void OnItemCollected(const CollectableItem& item);
    void ApplyCurrentRow();
    CharacterViewType UsualViewType() const;

    const CharacterConfig& config_;
    const Infrastructure::SystemSettingsConfig& systemSettings_;
    LevelConfiguration::LevelCreateManager& levelCreateManager_;
    Infrastructure::InputService& input_;
    const SuperSpeed::SuperSpeedController& superSpeed_;
    Engine::PhysicsWorld& physics_;
    Engine::RenderWorld& renderWorld_;
    const Engine::RenderView& camera_;
    Engine::UiSystem& ui_;
    const Engine::FrameClock& clock_;
    Events::CollectItemEvent& collectItemEvent_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;
    Events::ExperienceAddRequest& experienceAddRequest_;
    Events::DeathEvent& deathEvent_;
    Events::SecondChanceEvent& secondChanceEvent_;

    CharacterData currentConfigData_;  // a copy: an update may replace the table while the level ends
    CharacterView* characterView_ = nullptr;
    int level_ = 1;  // with what boosters add, also beyond the largest row: they take it away again
    int size_ = 1;   // on the label: that of the experience, without boosters
    float currentProgress01_ = 0;
    CharacterViewType characterViewType_{};
    std::optional<CharacterMoveController> moveController_;
    double safeUntil_ = 0;  // from bombs, in game time
    std::optional<PrevSession> prevSession_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
