// Keeps the camera above the hole: a preview before the first touch, higher with each size level, shaken by a bomb.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class CameraService;
class ConfigProvider;
}  // namespace Infrastructure
namespace Features::Events {
class CollectItemEvent;
class LevelProgressChangeEvent;
class LevelStartedEvent;
struct LevelProgressArgs;
}  // namespace Features::Events

namespace Features::Level {

class CameraConfig;
class CharacterManager;
struct CameraData;

class CameraManager final : public Infrastructure::ISystemInitializable,
                            public Infrastructure::ISystemDeinitializable,
                            public Infrastructure::ISystemLateTickable {
public:
    CameraManager(Infrastructure::CameraService& cameraService, const Infrastructure::ConfigProvider& configProvider,
                  CharacterManager& characterManager, Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                  Events::LevelStartedEvent& levelStartedEvent);

    void Initialize() override;
    void Deinitialize() override;
    void LateTick() override;

private:
    void OnLevelProgressChange(const Events::LevelProgressArgs& args);

    Infrastructure::CameraService& cameraService_;
    const CameraConfig& config_;
    CharacterManager& characterManager_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;
    Events::LevelStartedEvent& levelStartedEvent_;
    const CameraData* currentConfigData_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
