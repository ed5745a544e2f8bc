#include "quarrow/gameplay/camera/CameraManager.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/camera/CameraConfig.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/hole/CharacterManager.h"

namespace Features::Level {

using Events::ActionType;

CameraManager::CameraManager(Infrastructure::CameraService& cameraService, const Infrastructure::ConfigProvider& configProvider,
                             CharacterManager& characterManager, Events::LevelProgressChangeEvent& levelProgressChangeEvent,
                             Events::LevelStartedEvent& levelStartedEvent)
    : cameraService_(cameraService),
      config_(configProvider.Get<CameraConfig>()),
      characterManager_(characterManager),
      levelProgressChangeEvent_(levelProgressChangeEvent),
      levelStartedEvent_(levelStartedEvent) {}

void CameraManager::Initialize() {
    if (currentConfigData_) return;
    currentConfigData_ = &config_.GetDataByLevel(1);
    const PrewiewData* preview = config_.PreviewData();
    if (preview) {
        cameraService_.SetCameraPosition(preview->posY, preview->posZ, 0);
    } else {
        cameraService_.SetCameraPosition(currentConfigData_->posY, currentConfigData_->posZ, 0);
    }
    cameraService_.SetPosition(characterManager_.GetPosition());

    subscriptions_ += levelProgressChangeEvent_.Subscribe([this](const Events::LevelProgressArgs& args) { OnLevelProgressChange(args); });
    subscriptions_ += levelStartedEvent_.Subscribe([this, preview] {
        if (preview) cameraService_.SetCameraPosition(currentConfigData_->posY, currentConfigData_->posZ, preview->smoothTimeSec);
    });
}

void CameraManager::Deinitialize() {
    subscriptions_.Clear();
    currentConfigData_ = nullptr;
}

void CameraManager::LateTick() { cameraService_.SmoothFollow(characterManager_.GetPosition()); }

void CameraManager::OnLevelProgressChange(const Events::LevelProgressArgs& args) {
    int target = args.type == ActionType::Add      ? currentConfigData_->level + args.diff
                 : args.type == ActionType::Remove ? currentConfigData_->level - args.diff
                                                   : args.diff;
    currentConfigData_ = &config_.GetDataByLevel(std::clamp(target, 1, config_.GetMaxLevelData().level));
    cameraService_.SetCameraPosition(currentConfigData_->posY, currentConfigData_->posZ, currentConfigData_->smoothTimeSec);
}

}  // namespace Features::Level
