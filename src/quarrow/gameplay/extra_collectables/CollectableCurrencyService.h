// Counts the money that lies on a level's table and what the hole has eaten of it. Nothing is paid before the
// level is won.
#pragma once

#include <map>
#include <optional>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/words/CollectableType.h"
#include "quarrow/words/CurrencyType.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Events {
class CollectItemEvent;
}

namespace Features::Level {

class CollectableCurrencyConfig;
class CollectableItem;
class ExtraCollectableUIService;
class ExtraItemsSpawner;

class CollectableCurrencyService final : public Infrastructure::ISystemInitializable,
                                         public Infrastructure::ISystemDeinitializable,
                                         public ILevelSessionSavable {
public:
    CollectableCurrencyService(const Infrastructure::ConfigProvider& configProvider,
                               const ExtraItemsSpawner& extraItemsSpawner,
                               ExtraCollectableUIService& extraCollectableUI,
                               Events::CollectItemEvent& collectItemEvent);

    void Initialize() override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;

    // Whether such money lay on this level's table.
    bool IsCollectableCurrency(CollectableType collectableType) const {
        return items_.contains(collectableType);
    }
    int GetCollectedCount(Economy::CurrencyType currencyType) const;

private:
    // Eaten, of so many.
    using Counts = std::map<CollectableType, std::pair<int, int>>;

    void CountPlacedItems();
    void CollectCurrency(const CollectableItem& item);

    const CollectableCurrencyConfig& config_;
    const ExtraItemsSpawner& extraItemsSpawner_;
    ExtraCollectableUIService& extraCollectableUI_;
    Events::CollectItemEvent& collectItemEvent_;
    Counts items_;
    std::optional<Counts> prevSessionItems_;
    Engine::Subscription collecting_;
};

}  // namespace Features::Level
