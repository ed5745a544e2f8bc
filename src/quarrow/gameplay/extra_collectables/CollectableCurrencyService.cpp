#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyConfig.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableUIService.h"
#include "quarrow/gameplay/extra_items/ExtraItemsSpawner.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

using namespace Infrastructure;

CollectableCurrencyService::CollectableCurrencyService(const ConfigProvider& configProvider,
                                                       const ExtraItemsSpawner& extraItemsSpawner,
                                                       ExtraCollectableUIService& extraCollectableUI,
                                                       Events::CollectItemEvent& collectItemEvent)
    : config_(configProvider.Get<CollectableCurrencyConfig>()),
      extraItemsSpawner_(extraItemsSpawner),
      extraCollectableUI_(extraCollectableUI),
      collectItemEvent_(collectItemEvent) {}

void CollectableCurrencyService::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSessionItems_ = sessionData.collectedCurrency;
}
void CollectableCurrencyService::SaveSessionState(LevelSessionData& sessionData) {
    sessionData.collectedCurrency = items_;
}

void CollectableCurrencyService::Initialize() {
    if (collecting_) return;
    if (prevSessionItems_) {
        items_ = *prevSessionItems_;
    } else {
        CountPlacedItems();
    }
    for (const auto& [type, counts] : items_) extraCollectableUI_.AddSlot(type, counts.first, counts.second);
    collecting_ = collectItemEvent_.Subscribe([this](CollectableItem* item) {
        if (item->Group() == ItemGroup::Extra && IsCollectableCurrency(item->Type())) CollectCurrency(*item);
    });
}

void CollectableCurrencyService::Deinitialize() {
    collecting_.Dispose();
    items_.clear();
}

void CollectableCurrencyService::CountPlacedItems() {
    for (const CollectableItem* placed : extraItemsSpawner_.GetItems()) {
        if (config_.TryGet(placed->Type())) ++items_[placed->Type()].second;
    }
}

int CollectableCurrencyService::GetCollectedCount(Economy::CurrencyType currencyType) const {
    const CollectableCurrencyData* row = config_.TryGet(currencyType);
    auto found = row ? items_.find(row->collectableType) : items_.end();
    return found == items_.end() ? 0 : found->second.first;
}

void CollectableCurrencyService::CollectCurrency(const CollectableItem& item) {
    auto& [collected, total] = items_.at(item.Type());
    ++collected;
    extraCollectableUI_.FloatToUi(item.Type(), collected, total);
    PlaySound(SfxType::PopCurrency);
    Vibrate(HapticType::CExtraLight);
}

}  // namespace Features::Level
