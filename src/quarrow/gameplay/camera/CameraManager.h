// Keeps the camera above the hole: a preview before the first touch, higher with each size level, shaken by a
// bomb.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/camera/CameraConfig.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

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

class CharacterManager;
class CollectableItem;
class EffectsConfig;

class CameraManager final : public Infrastructure::ISystemInitializable,
                            public Infrastructure::ISystemDeinitializable,
                            public Infrastructure::ISystemLateTickable,
                            public ILevelSessionSavable {
public:
    CameraManager(Infrastructure::CameraService& cameraService,
                  const Infrastructure::ConfigProvider& configProvider, CharacterManager& characterManager,
                  Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                  Events::LevelStartedEvent& levelStartedEvent, Events::CollectItemEvent& collectItemEvent);

    void Initialize() override;
    void Deinitialize() override;
    void LateTick() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData&) override {}

private:
    void OnLevelProgressChange(const Events::LevelProgressArgs& args);
    void OnItemCollected(const CollectableItem& item);
    void GoToCurrentRow(float smoothTime);

    Infrastructure::CameraService& cameraService_;
    const CameraConfig& config_;
    const EffectsConfig& effects_;
    CharacterManager& characterManager_;
    Events::LevelProgressChangeEvent& levelProgressChangeEvent_;
    Events::LevelStartedEvent& levelStartedEvent_;
    Events::CollectItemEvent& collectItemEvent_;

    // Copies: an update may replace the table while the level ends.
    std::optional<PrewiewData> previewConfigData_;
    CameraData currentConfigData_;
    int level_ = 1;             // as the hole's, also beyond the last row
    int prevSessionLevel_ = 0;  // 0 when no snapshot is resumed
    bool isInit_ = false;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
