#include "quarrow/gameplay/extra_collectables/ExtraCollectableUIService.h"

#include "engine/ui/Layout.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Infrastructure;
using namespace Pool;
using Engine::Vec2;

ExtraCollectableUIService::ExtraCollectableUIService(const MainUIProvider& mainUIProvider,
                                                     const ConfigProvider& configProvider,
                                                     const PoolService& poolService,
                                                     const CameraService& cameraService,
                                                     const CharacterManager& characterManager,
                                                     Events::CollectItemEvent& collectItemEvent)
    : hud_(mainUIProvider.Hud().Part<ExtraCollectableHud>()),
      config_(configProvider.Get<ExtraItemsUIConfig>()),
      collectables_(configProvider.Get<CollectablesConfig>()),
      pool_(poolService.Get<FloatingIconPool>()),
      cameraService_(cameraService),
      characterManager_(characterManager),
      collectItemEvent_(collectItemEvent) {}

void ExtraCollectableUIService::Initialize() {
    if (collecting_) return;
    collecting_ = collectItemEvent_.Subscribe([this](const CollectableItem* item) {
        ExtraCollectableSlotUi* slot = hud_.TryGetSlot(item->Type());
        if (!slot || slot->Object().ActiveSelf()) return;
        slot->Object().SetActive(true);
        Engine::LayoutNow(*slot->Object().Parent());  // an icon is about to fly there
    });
    hud_.Initialize();
}

void ExtraCollectableUIService::Deinitialize() {
    collecting_.Dispose();
    hud_.Deinitialize();
}

void ExtraCollectableUIService::AddSlot(CollectableType itemType, int currentCount, int maxCount) {
    const ExtraItemsUIData* row = config_.TryGetData(itemType);
    if (!row || !row->isEnabled) return;
    ExtraCollectableSlotUi& slot = hud_.GetOrAdd(itemType);
    slot.SetUp(collectables_.IconName(itemType), row->textFormatType);
    slot.Object().SetSiblingIndex(row->slotIdx);
    slot.SetCount(currentCount, maxCount);
    slot.Object().SetActive(currentCount > 0 || row->isActiveOnZero);
}

void ExtraCollectableUIService::FloatToUi(CollectableType itemType, int currentCount, int maxCount) {
    ExtraCollectableSlotUi* slot = hud_.TryGetSlot(itemType);
    PoolableFloatingIcon* icon = slot ? pool_.TryGetItem(FloatingIconType::CollectableCurrency) : nullptr;
    if (!icon) return;
    icon->ShowAndFly(collectables_.IconName(itemType),
                     Vec2(cameraService_.WorldToScreenPoint(characterManager_.GetPosition())),
                     Vec2(slot->IconRect().Position()));
    icon->SetOnCompleteCallback(
        *this, [this, itemType, currentCount, maxCount] { Land(itemType, currentCount, maxCount); });
}

void ExtraCollectableUIService::Land(CollectableType itemType, int currentCount, int maxCount) {
    PlaySound(SfxType::GetCurrency);
    Vibrate(HapticType::CExtraLight);
    ExtraCollectableSlotUi* slot = hud_.TryGetSlot(itemType);
    slot->SetCount(currentCount, maxCount);
    slot->PlayCountFx();
}

}  // namespace Features::Level
