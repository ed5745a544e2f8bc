#include "quarrow/gameplay/level_creation/LevelCreateManager.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/table/LevelTableView.h"

namespace Features::LevelConfiguration {

using namespace Engine;
using Features::Level::CollectableItem;

LevelCreateManager::LevelCreateManager(ILevelSource& levelSource, const Infrastructure::ConfigProvider& configProvider,
                                       Features::Level::ItemTemplates& templates, const LevelTableModelMap& tableModels,
                                       const LevelTableSkinConfiguration& tableSkins, RenderWorld& renderWorld, Random& random,
                                       SceneObject& levelRoot)
    : levelSource_(levelSource),
      collectables_(configProvider.Get<Features::Level::CollectablesConfig>()),
      templates_(templates),
      tableModels_(tableModels),
      tableSkins_(tableSkins),
      renderWorld_(renderWorld),
      random_(random),
      levelRoot_(levelRoot) {}

Task<> LevelCreateManager::InitializeAsync(CancellationToken token) {
    if (isInit_) co_return;
    CreateLevelByConfig();
    CreateTable();
    token.ThrowIfCancelled();
    CreateItems();
    isInit_ = true;
}

void LevelCreateManager::Deinitialize() {
    items_.clear();
    isInit_ = false;
}

void LevelCreateManager::CreateLevelByConfig() {
    const LevelData& data = levelSource_.GetCurrentLevelData();
    currentLevel_ = LevelUtil::GetLevelOrThrow("LevelCreateManager", data.id, data.levelJson);
    currentSkin_ = data.defaultSkin;
    std::vector<LevelTableSkin> skins = tableSkins_.GetSkins();
    if (levelSource_.IsSequenceOff() && !skins.empty()) currentSkin_ = skins[random_.Range(0, static_cast<int>(skins.size()))];
}

void LevelCreateManager::CreateTable() {
    const LevelTableData& place = currentLevel_.table;
    LevelTableDto dto = levelSource_.LoadTable(place.tableName).GetData();
    SceneObject& object = levelRoot_.AddChild(place.tableName);
    tableView_ = &object.Add<LevelTableView>(renderWorld_, random_);
    tableView_->SetScale(place.scale.ToVector3());
    object.GetTransform().SetPose(dto.basePosition, dto.baseRotation);
    tableView_->BuildFromDto(dto, tableModels_, tableSkins_);
    object.GetTransform().SetPose(place.position.ToVector3(), place.rotation.ToQuaternion());
    tableView_->Initialize();
    tableView_->SetSkin(currentSkin_, tableSkins_.GetLevelTableSkinData(currentSkin_));
}

std::set<const CollectableData*> LevelCreateManager::ChooseBombsToLeaveOut() {
    std::vector<const CollectableData*> bombs;
    for (const CollectableData& entry : currentLevel_.collectables) {
        if (entry.collectableType == CollectableType::Bomb) bombs.push_back(&entry);
    }
    std::set<const CollectableData*> leftOut;
    int count = collectables_.GetBombReduceCount(levelSource_.CurrentLevelLoseCount());
    for (int i = 0; i < count && !bombs.empty(); ++i) {
        size_t chosen = random_.Range(0, static_cast<int>(bombs.size()));
        leftOut.insert(bombs[chosen]);
        bombs.erase(bombs.begin() + chosen);
    }
    return leftOut;
}

void LevelCreateManager::CreateItems() {
    std::set<const CollectableData*> leftOut = ChooseBombsToLeaveOut();
    for (const CollectableData& entry : currentLevel_.collectables) {
        const Features::Level::ItemTemplate* itemTemplate = templates_.Find(entry.collectableType);
        if (!itemTemplate || leftOut.contains(&entry)) continue;
        const Features::Level::CollectablesData* row = collectables_.TryGet(entry.collectableType);
        Vec3 scale(row ? row->defaultScaleOverride : 1);
        CollectableItem& item = templates_.Instantiate(*itemTemplate, levelRoot_);
        item.Construct(entry.collectableType, entry.position.ToVector3(), entry.rotation.ToQuaternion(), scale);
        item.SetObjectActive(true);
        items_.push_back(&item);
    }
}

}  // namespace Features::LevelConfiguration
