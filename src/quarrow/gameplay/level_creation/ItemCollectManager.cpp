#include "quarrow/gameplay/level_creation/ItemCollectManager.h"

#include "engine/base/Log.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

void ItemCollectManager::Initialize() {
    if (collecting_) return;
    for (CollectableItem* item : levelCreateManager_.GetItems())
        groupedItems_[item->Type()].emplace(item->OrderNumber(), item);
    collecting_ = collectItemEvent_.Subscribe([this](CollectableItem* item) { OnItemCollected(*item); });
}

void ItemCollectManager::Deinitialize() {
    collecting_.Dispose();
    groupedItems_.clear();
}

void ItemCollectManager::OnItemCollected(CollectableItem& item) {
    if (item.Group() != ItemGroup::Collectable) return;
    auto group = groupedItems_.find(item.Type());
    if (group == groupedItems_.end()) {
        Engine::Log::Error("[CODE] Key {} is not present in groupedItems", Engine::EnumName(item.Type()));
    } else if (group->second.erase(item.OrderNumber())) {
        item.SetCollidersActive(false);
    } else {
        Engine::Log::Error("[CODE] Item is not present in list");
    }
}

std::map<CollectableType, int> ItemCollectManager::GetGroupedCount() const {
    std::map<CollectableType, int> counts;
    for (const auto& [type, items] : groupedItems_) counts[type] = static_cast<int>(items.size());
    return counts;
}

}  // namespace Features::Level
