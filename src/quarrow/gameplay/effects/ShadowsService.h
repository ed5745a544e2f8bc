// Keeps the cost of shadows in step with the hole's size: passes over the things only when the size changes.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Infrastructure {
class ConfigProvider;
class ShadowsController;
}  // namespace Infrastructure
namespace Features::Events {
class LevelProgressChangeEvent;
struct LevelProgressArgs;
}  // namespace Features::Events
namespace Features::LevelConfiguration {
class LevelCreateManager;
}

namespace Features::Level {

class CollectablesConfig;
class ShadowsConfig;

class ShadowsService final : public Infrastructure::ISystemInitializable,
                             public Infrastructure::ISystemDeinitializable,
                             public ILevelSessionSavable {
public:
    ShadowsService(Infrastructure::ShadowsController& shadowsController,
                   const Infrastructure::ConfigProvider& configProvider,
                   LevelConfiguration::LevelCreateManager& levelCreateManager,
                   Events::LevelProgressChangeEvent& levelProgressChangeEvent);

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData&) override {}

private:
    void SetShadows();
    void SetShadowBySize();

    Infrastructure::ShadowsController& shadowsController_;
    const ShadowsConfig& config_;
    const CollectablesConfig& collectables_;
    LevelConfiguration::LevelCreateManager& levelCreateManager_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;
    int currentLevel_ = 1;
    Engine::Subscription growing_;
};

}  // namespace Features::Level
