#include "quarrow/gameplay/extra_items/ExtraItemsSpawner.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"

namespace Features::Level {

ExtraItemsSpawner::ExtraItemsSpawner(const Infrastructure::ConfigProvider& configProvider,
                                     const LevelConfiguration::ILevelSource& levelSource,
                                     const LevelConfiguration::LevelCreateManager& levelCreateManager,
                                     ItemTemplates& templates, Engine::Random& random)
    : config_(configProvider.Get<ObjectSpawnConfig>()),
      levelSource_(levelSource),
      levelCreateManager_(levelCreateManager),
      templates_(templates),
      random_(random) {}

void ExtraItemsSpawner::RestoreSessionState(const LevelSessionData& sessionData) {
    prevSessionExtraItems_ = sessionData.extraItems;
}

void ExtraItemsSpawner::SaveSessionState(LevelSessionData& sessionData) {
    sessionData.extraItems.clear();
    for (const CollectableItem* item : extraItems_) {
        if (item->IsActive() && !item->IsCollected())
            sessionData.extraItems.push_back(item->GetDataExtended());
    }
}

void ExtraItemsSpawner::Initialize() {
    extraItems_.clear();
    for (const CollectableData& data : prevSessionExtraItems_ ? *prevSessionExtraItems_ : ScatterAnew()) {
        if (CollectableItem* item = templates_.AddExtra(data, levelCreateManager_.GetLevelRoot()))
            extraItems_.push_back(item);
    }
}

std::vector<LevelConfiguration::CollectableData> ExtraItemsSpawner::ScatterAnew() {
    std::vector<CollectableData> scattered;
    for (const ObjectSpawnData& row : config_.ObjectSpawnDatas()) {
        if (row.unlockLevel <= levelSource_.CurrentLevelNumber())
            std::ranges::move(Scatter(row, levelCreateManager_.GetTable(), random_),
                              std::back_inserter(scattered));
    }
    return scattered;
}

}  // namespace Features::Level
