#include "quarrow/gameplay/extra_items/ExtraItemsSpawner.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/table/LevelTableView.h"

namespace Features::Level {

using Engine::Vec3;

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
    for (const CollectableData& data : prevSessionExtraItems_ ? *prevSessionExtraItems_ : ScatterAnew())
        Create(data);
}

std::vector<LevelConfiguration::CollectableData> ExtraItemsSpawner::ScatterAnew() {
    std::vector<CollectableData> scattered;
    for (const ObjectSpawnData& row : config_.ObjectSpawnDatas()) {
        if (row.unlockLevel > levelSource_.CurrentLevelNumber()) continue;
        for (int i = 0; i < row.count; ++i) {
            Vec3 place = levelCreateManager_.GetTable().GetRandomPoint(true);
            place.y = static_cast<float>(row.yPosition);
            scattered.push_back(
                {row.collectableType, place, {}, Vec3(random_.Range(row.minScale, row.maxScale))});
        }
    }
    return scattered;
}

void ExtraItemsSpawner::Create(const CollectableData& data) {
    const ItemTemplate* itemTemplate = templates_.Find(data.collectableType);
    if (!itemTemplate) {
        Engine::Log::Error("[GAME DESIGN] '{}' has no model; it is not spawned",
                           Engine::EnumName(data.collectableType));
        return;
    }
    CollectableItem& item = templates_.Instantiate(*itemTemplate, levelCreateManager_.GetLevelRoot());
    item.Construct(data.collectableType, data.position.ToVector3(), data.rotation.ToQuaternion(),
                   data.scale.ToVector3());
    item.SetObjectActive(true);
    item.PhysicsWakeUp();
    extraItems_.push_back(&item);
}

}  // namespace Features::Level
