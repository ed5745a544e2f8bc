#include "quarrow/gameplay/items/CollectablesContainer.h"

namespace Features::Level {

void CollectablesContainer::Refresh() {
    itemsOnLevel_.clear();
    for (const CollectableItem* item : Object().FindAllBelow<CollectableItem>()) {
        if (&item->Object() == &Object()) continue;
        auto known = std::ranges::find(itemsOnLevel_, item->Type(), &CollectableLevelsItemsData::type);
        if (known == itemsOnLevel_.end()) {
            itemsOnLevel_.push_back({item->Type(), 1});
        } else {
            ++known->count;
        }
    }
}

}  // namespace Features::Level
