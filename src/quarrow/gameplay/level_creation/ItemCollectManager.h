// The ordinary things that still lie on the table, by kind. Tasks take their counts from it, the object
// finder its targets. Only what the level itself placed counts: no bombs, no extras.
#pragma once

#include <map>
#include <unordered_map>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/CollectableType.h"

namespace Features::Events {
class CollectItemEvent;
}
namespace Features::LevelConfiguration {
class LevelCreateManager;
}

namespace Features::Level {

class CollectableItem;

class ItemCollectManager final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISystemDeinitializable {
public:
    // By order number.
    using ItemMap = std::unordered_map<int, CollectableItem*>;

    ItemCollectManager(LevelConfiguration::LevelCreateManager& levelCreateManager,
                       Events::CollectItemEvent& collectItemEvent)
        : levelCreateManager_(levelCreateManager), collectItemEvent_(collectItemEvent) {}

    void Initialize() override;
    void Deinitialize() override;

    // Kinds whose last thing was eaten stay, with 0.
    std::map<CollectableType, int> GetGroupedCount() const;
    const std::map<CollectableType, ItemMap>& GetItems() const { return groupedItems_; }

private:
    void OnItemCollected(CollectableItem& item);

    LevelConfiguration::LevelCreateManager& levelCreateManager_;
    Events::CollectItemEvent& collectItemEvent_;
    std::map<CollectableType, ItemMap> groupedItems_;
    Engine::Subscription collecting_;
};

}  // namespace Features::Level
