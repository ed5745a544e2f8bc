#include "quarrow/gameplay/tasks/FlyingTaskIconManager.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/device/AudioService.h"
#include "quarrow/core/device/MainUIProvider.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"

namespace Features::Level {

using Infrastructure::AudioService;
using Infrastructure::SfxType;

FlyingTaskIconManager::FlyingTaskIconManager(const Infrastructure::MainUIProvider& mainUIProvider,
                                             LevelTaskManager& taskManager,
                                             Events::CollectItemEvent& collectItemEvent,
                                             const Engine::FrameClock& clock)
    : taskManager_(taskManager),
      taskHud_(mainUIProvider.Hud().Part<LevelTasksHud>()),
      collectItemEvent_(collectItemEvent),
      clock_(clock) {}

void FlyingTaskIconManager::Initialize() {
    if (collecting_) return;
    collecting_ = collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
}

void FlyingTaskIconManager::Deinitialize() {
    collecting_.Dispose();
}

void FlyingTaskIconManager::Tick() {
    soundCd_ -= clock_.UnscaledDelta();
}

void FlyingTaskIconManager::OnItemCollected(CollectableItem& item) {
    CollectableType type = item.Type();
    if (!taskManager_.IsTaskItem(type)) {
        PlaySfxForUsualItem();
        return;
    }
    item.MarkAsCollected();
    int left = taskManager_.GetCurrentState(type) - 1;
    taskManager_.CollectTaskItem(type, 1);
    taskManager_.PrepareLastItemCollection();
    AudioService::I()->PlaySfx(SfxType::PopTask, false);
    Land(type, left);
}

void FlyingTaskIconManager::PlaySfxForUsualItem() {
    if (soundCd_ > 0) return;
    soundCd_ = Cooldown;
    AudioService::I()->PlaySfx(SfxType::PopBase, false);
}

void FlyingTaskIconManager::Land(CollectableType type, int count) {
    taskHud_.RefreshState(type, count, true);
    taskManager_.TryCompleteTask(type, count);
}

}  // namespace Features::Level
