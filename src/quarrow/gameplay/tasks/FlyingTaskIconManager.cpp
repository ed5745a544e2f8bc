#include "quarrow/gameplay/tasks/FlyingTaskIconManager.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using Infrastructure::AudioService;
using Infrastructure::SfxType;
using namespace Infrastructure::Pool;

FlyingTaskIconManager::FlyingTaskIconManager(
    const Infrastructure::MainUIProvider& mainUIProvider,
    const Infrastructure::ConfigProvider& configProvider, const PoolService& poolService,
    const Infrastructure::CameraService& cameraService, const CharacterManager& characterManager,
    const CollectableCurrencyService& collectableCurrency, LevelTaskManager& taskManager,
    Events::CollectItemEvent& collectItemEvent, const Engine::FrameClock& clock)
    : collectables_(configProvider.Get<CollectablesConfig>()),
      pool_(poolService.Get<FloatingIconPool>()),
      cameraService_(cameraService),
      characterManager_(characterManager),
      collectableCurrency_(collectableCurrency),
      taskManager_(taskManager),
      taskHud_(mainUIProvider.Hud().Part<LevelTasksHud>()),
      collectItemEvent_(collectItemEvent),
      clock_(clock) {}

void FlyingTaskIconManager::Initialize() {
    if (collecting_) return;
    collecting_ = collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
}

void FlyingTaskIconManager::Deinitialize() {
    collecting_.Dispose();
    pendingQueue_.clear();
}

void FlyingTaskIconManager::Tick() {
    poolCd_ -= clock_.UnscaledDelta();
}

void FlyingTaskIconManager::OnItemCollected(const CollectableItem& item) {
    CollectableType type = item.Type();
    if (!taskManager_.IsTaskItem(type)) {
        PlaySfxForUsualItem(type);
        return;
    }
    std::deque<int>& pending = pendingQueue_[type];
    pending.push_back(taskManager_.GetCurrentState(type) - 1);
    taskManager_.CollectTaskItem(type, 1);
    if (PoolableFloatingIcon* icon = TakeIcon(type)) {
        FlyIcon(*icon, type);
    } else {
        // An icon in the air will show the newer count.
        pending.pop_front();
    }
}

PoolableFloatingIcon* FlyingTaskIconManager::TakeIcon(CollectableType type) {
    bool isOnlyOne = pendingQueue_[type].size() < 2;
    if (poolCd_ > 0 && !isOnlyOne) return nullptr;
    PoolableFloatingIcon* icon = pool_.TryGetItem(FloatingIconType::Task);
    if (icon) poolCd_ = Cooldown;
    return icon;
}

void FlyingTaskIconManager::FlyIcon(PoolableFloatingIcon& icon, CollectableType type) {
    Engine::Vec2 start(cameraService_.WorldToScreenPoint(characterManager_.GetPosition()));
    Engine::Vec2 end(taskHud_.GetIconRect(type).Position());
    icon.ShowAndFly(collectables_.IconName(type), start, end);
    icon.SetOnCompleteCallback(*this, [this, type] { Land(type); });
    Infrastructure::PlaySound(SfxType::PopTask, true);
}

void FlyingTaskIconManager::Land(CollectableType type) {
    std::deque<int>& pending = pendingQueue_[type];
    if (pending.empty()) return;
    int count = pending.front();
    pending.pop_front();
    taskHud_.RefreshState(type, count, true);
    taskManager_.TryCompleteTask(type, count);
}

void FlyingTaskIconManager::PlaySfxForUsualItem(CollectableType type) {
    if (!collectableCurrency_.IsCollectableCurrency(type))
        Infrastructure::PlaySoundSparsely(SfxType::PopBase, true);
}

}  // namespace Features::Level
