#include "quarrow/gameplay/camera/CameraManager.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/effects/EffectsConfig.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

CameraManager::CameraManager(Infrastructure::CameraService& cameraService,
                             const Infrastructure::ConfigProvider& configProvider,
                             CharacterManager& characterManager,
                             Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                             Events::LevelStartedEvent& levelStartedEvent,
                             Events::CollectItemEvent& collectItemEvent)
    : cameraService_(cameraService),
      config_(configProvider.Get<CameraConfig>()),
      effects_(configProvider.Get<EffectsConfig>()),
      characterManager_(characterManager),
      levelProgressChangeEvent_(levelProgressChangeEvent),
      levelStartedEvent_(levelStartedEvent),
      collectItemEvent_(collectItemEvent) {}

void CameraManager::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSessionLevel_ = sessionData.lastReportedLevel;
}

void CameraManager::Initialize() {
    if (isInit_) return;
    isInit_ = true;
    level_ = std::max(prevSessionLevel_, 1);
    currentConfigData_ = config_.GetDataByLevel(level_);
    previewConfigData_ = config_.PreviewData();
    if (previewConfigData_ && prevSessionLevel_ == 0) {
        cameraService_.SetCameraPosition(previewConfigData_->posY, previewConfigData_->posZ, 0);
    } else {
        GoToCurrentRow(0);
    }
    cameraService_.SetPosition(characterManager_.GetPosition());

    subscriptions_ += levelProgressChangeEvent_.Subscribe(
        [this](const Events::LevelProgressArgs& args) { OnLevelProgressChange(args); });
    subscriptions_ += levelStartedEvent_.Subscribe([this] {
        if (previewConfigData_) GoToCurrentRow(previewConfigData_->smoothTimeSec);
    });
    subscriptions_ += collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
}

void CameraManager::Deinitialize() {
    subscriptions_.Clear();
    isInit_ = false;
}

void CameraManager::LateTick() {
    cameraService_.SmoothFollow(characterManager_.GetPosition());
}

void CameraManager::GoToCurrentRow(float smoothTime) {
    cameraService_.SetCameraPosition(currentConfigData_.posY, currentConfigData_.posZ, smoothTime);
}

void CameraManager::OnLevelProgressChange(const Events::LevelProgressArgs& args) {
    level_ = args.ChangedLevel(level_);
    currentConfigData_ = config_.GetDataByLevel(std::max(level_, 1));
    GoToCurrentRow(currentConfigData_.smoothTimeSec);
}

void CameraManager::OnItemCollected(const CollectableItem& item) {
    if (!characterManager_.IsKilledBy(item)) return;
    const EffectsData& effects = effects_.Data();
    cameraService_.ShakeCamera(effects.deathCamShake);
    cameraService_.ShowRedVignette(effects.deathVignetteFx, false);
    Infrastructure::Vibrate(effects.deathHaptics);
}

}  // namespace Features::Level
