// The things below one object of a scene, and how many there are of each kind.
// Nothing in the game uses this yet: it waits for scenes whose things are placed by hand. Levels make theirs
// from their files.
#pragma once

#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/toolkit/pools/GameplayContainer.h"

namespace Features::Level {

struct CollectableLevelsItemsData {
    CollectableType type{};
    int32_t count = 0;
};

class CollectablesContainer final : public Infrastructure::Pool::GameplayContainerBase<CollectableItem> {
public:
    // Things have no ids.
    explicit CollectablesContainer(
        Infrastructure::Pool::GameplayContainerSettings settings = {.uniqueOnlyItems = false})
        : GameplayContainerBase(std::move(settings)) {}

    // Counts anew what is switched on.
    void Refresh();
    // In the order in which the kinds are met.
    const std::vector<CollectableLevelsItemsData>& ItemsOnLevel() const { return itemsOnLevel_; }

private:
    std::vector<CollectableLevelsItemsData> itemsOnLevel_;
};

}  // namespace Features::Level
