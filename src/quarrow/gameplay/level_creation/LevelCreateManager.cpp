/*
 * Turns the current level's data, or a snapshot of a level in play, into a table object and the
 * items on it. RestoreSessionState has to come before InitializeAsync to have an effect, because
 * the snapshot is read there. Initialisation first settles currentLevel_ and currentSkin_ and
 * builds the table, going over to a fallback level if that fails, and then places items from the
 * same currentLevel_. While prevSession_ is held, the random skin and the cut in bombs are both
 * skipped. Saving goes the other way, from the live items back to a Level.
 */
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/json/JsonWriter.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_data/TableData.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/table/LevelTableView.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"

namespace Features::LevelConfiguration {

using namespace Engine;
using Features::Level::CollectablesData;
using Features::Level::ItemTemplate;

// The config provider is asked once and not kept; the other arguments are held by reference or
// pointer and must outlive the manager. buildInformation may be null, which leaves the build blank
// in reports.
LevelCreateManager::LevelCreateManager(
    ILevelSource& levelSource, Infrastructure::AssetProvider& assetProvider,
    const Infrastructure::ConfigProvider& configProvider, Features::Level::ItemTemplates& templates,
    const LevelTableModelMap& tableModels, const LevelTableSkinConfiguration& tableSkins,
    RenderWorld& renderWorld, Random& random, const Infrastructure::BuildInformationService* buildInformation,
    SceneObject& levelRoot)
    : levelSource_(levelSource),
      assetProvider_(assetProvider),
      collectables_(configProvider.Get<Features::Level::CollectablesConfig>()),
      templates_(templates),
      tableModels_(tableModels),
      tableSkins_(tableSkins),
      renderWorld_(renderWorld),
      random_(random),
      buildInformation_(buildInformation),
      levelRoot_(levelRoot) {}

LevelCreateManager::~LevelCreateManager() = default;

void LevelCreateManager::RestoreSessionState(const LevelSessionData& sessionData) {
    // The level is copied, so later changes to sessionData don't reach it. A session without a
    // level leaves prevSession_ as it is.
    if (sessionData.level) prevSession_ = {*sessionData.level, sessionData.skin};
}

void LevelCreateManager::SaveSessionState(LevelSessionData& sessionData) {
    // A level already in the session is thrown away here, so repeated saves don't pile up items.
    Level& level = sessionData.level.emplace();
    for (CollectableItem* item : items_) {
        // Swallowed items are still in items_ and have to be filtered out. Bombs left out at
        // creation never got into items_, so the snapshot lacks them too and a resumed level keeps
        // the lower number.
        if (item->IsActive() && !item->IsCollected()) level.collectables.push_back(item->GetData());
    }
    level.table = currentLevel_.table;
    level.spawnPointPosition = currentLevel_.spawnPointPosition;
    sessionData.skin = currentSkin_;
}

void LevelCreateManager::ReportState(JsonWriter& json) const {
    if (!isInit_) return;
    std::map<Features::Level::CollectableType, int> counts;
    for (const CollectableItem* item : items_) {
        if (item->IsActive() && !item->IsCollected()) ++counts[item->Type()];
    }
    json.Name("items").BeginObject();
    for (auto [type, count] : counts) json.Name(EnumName(type)).Value(count);
    json.EndObject();
}

Task<> LevelCreateManager::InitializeAsync(CancellationToken token) {
    // A second call after a success does nothing, which keeps items from being placed twice. The
    // flag is set last, so a call that throws leaves it false and the next one starts over.
    if (isInit_) co_return;
    co_await CreateLevelAndTableAsync(token);
    CreateItems();
    isInit_ = true;
}

void LevelCreateManager::Deinitialize() {
    // Drops the pointers only; the objects under levelRoot_ are not destroyed here.
    items_.clear();
    isInit_ = false;
}

Task<> LevelCreateManager::CreateLevelAndTableAsync(CancellationToken token) {
    // Two failures are each answered with a fallback. The third attempt, after the loop, has no
    // catch, so its exception reaches the caller. The fallback is applied below the handlers
    // because C++ allows no co_await inside a catch block.
    for (int fallbacks = 2; fallbacks > 0; --fallbacks) {
        std::string tag = "LevelCreateManager", failure;
        try {
            co_await TryCreateAsync(token);
            co_return;
        } catch (const Infrastructure::AssetResolveException& error) {
            tag = error.RequesterTag();
            failure = error.BodyText();
        } catch (const std::exception& error) {
            failure = error.what();
        }
        // A cancelled load must not be taken for a broken level: this leaves before anything is
        // reported or replaced.
        token.ThrowIfCancelled();
        ReportHandled(currentLevel_.table.tableName, typeid(TableDataAsset), tag, failure,
                      fmt::format("Fallback levelId: '{}'", levelSource_.FallbackLevelId()));
        // The failure may have come after the table object was made. It is removed so that the
        // next attempt doesn't leave two tables, and the pointer is cleared first so that it never
        // points at a destroyed one.
        if (tableView_) std::exchange(tableView_, nullptr)->Object().Destroy();
        // Without this the next attempt would build the same snapshot again and never look at the
        // fallback. CreateItems then also treats the level as a fresh one.
        prevSession_.reset();
        co_await levelSource_.ApplyFallbackLevelAsync(token);
    }
    co_await TryCreateAsync(token);
}

Task<> LevelCreateManager::TryCreateAsync(CancellationToken token) {
    if (prevSession_) {
        currentLevel_ = prevSession_->level;
        currentSkin_ = prevSession_->skin;
    } else {
        CreateLevelByConfig();
    }
    co_await CreateTableAsync(std::move(token));
}

void LevelCreateManager::ReportHandled(const std::string& key, const std::type_info& asset,
                                       std::string_view tag, std::string_view failure,
                                       std::string_view remedy) const {
    std::string message = fmt::format("OK. Exception handled: '[{}] {}'. {}. Build: {}", tag, failure, remedy,
                                      buildInformation_ ? buildInformation_->GetBuildInfo() : "");
    // The exception is made for its text alone and is not thrown.
    Log::Error("{}", Infrastructure::AssetResolveException("LevelCreateManager", key, asset, message).what());
}

void LevelCreateManager::CreateLevelByConfig() {
    const LevelData& data = levelSource_.GetCurrentLevelData();
    // If this throws, currentLevel_ keeps its former content, so the failure report then names the
    // former table, or an empty name on the first attempt.
    currentLevel_ = LevelUtil::GetLevelOrThrow("LevelCreateManager", data.id, data.levelJson);
    currentSkin_ = data.defaultSkin;
    std::vector<LevelTableSkin> skins = tableSkins_.GetSkins();
    if (levelSource_.IsSequenceOff() && !skins.empty())
        currentSkin_ = skins[random_.Range(0, static_cast<int>(skins.size()))];
}

Task<> LevelCreateManager::CreateTableAsync(CancellationToken token) {
    const LevelTableData& place = currentLevel_.table;
    auto* asset = co_await assetProvider_.AddressableLoadAssetAsync<TableDataAsset>(
        Features::Level::TableKey(place.tableName), token);
    // This is a copy of the table's data, so the skin set below doesn't change the loaded asset.
    LevelTableDto dto = asset->GetData();
    SceneObject& object = levelRoot_.AddChild(place.tableName);
    tableView_ = &object.Add<LevelTableView>(renderWorld_, random_);
    object.GetTransform().SetPose(dto.basePosition, dto.baseRotation);
    // Each skin is painted when it is asked for: the table's own is seen only where the level has none.
    if (currentSkin_ != LevelTableSkin::Default) dto.defaultSkin = currentSkin_;
    tableView_->BuildFromDto(dto, tableModels_, tableSkins_);
    // The table is built at the asset's base pose and only then moved to the level's own place, so
    // this has to follow BuildFromDto.
    object.GetTransform().SetPose(place.position.ToVector3(), place.rotation.ToQuaternion());
    tableView_->SetScale(place.scale.ToVector3());
    tableView_->Initialize();
}

// Players who have lost the level before meet fewer bombs; a resumed level keeps what it had.
std::set<const CollectableData*> LevelCreateManager::ChooseBombsToLeaveOut() {
    // The set holds addresses of entries in currentLevel_.collectables, which CreateItems compares
    // with the entries it walks. That list must not change in between.
    std::set<const CollectableData*> leftOut;
    if (prevSession_) return leftOut;
    std::vector<const CollectableData*> bombs;
    for (const CollectableData& entry : currentLevel_.collectables) {
        if (entry.collectableType == CollectableType::Bomb) bombs.push_back(&entry);
    }
    int count = collectables_.GetBombReduceCount(levelSource_.CurrentLevelLoseCount());
    // Each pick is taken off the list, so no bomb is drawn twice. With 5 bombs and a count of 2, 3
    // are placed; with 2 bombs and a count of 3, the loop ends early and none is.
    for (int i = 0; i < count && !bombs.empty(); ++i) {
        size_t chosen = random_.Range(0, static_cast<int>(bombs.size()));
        leftOut.insert(bombs[chosen]);
        bombs.erase(bombs.begin() + chosen);
    }
    return leftOut;
}

void LevelCreateManager::CreateItems() {
    std::set<const CollectableData*> leftOut = ChooseBombsToLeaveOut();
    std::set<CollectableType> reported;
    for (const CollectableData& entry : currentLevel_.collectables) {
        if (leftOut.contains(&entry)) continue;
        CollectableType type = entry.collectableType;
        const ItemTemplate* itemTemplate = templates_.Find(type);
        const CollectablesData* row = collectables_.TryGet(type);
        // insert runs only if the template or the row is missing, and succeeds once for a kind, so
        // forty items of one faulty kind give one log entry. If both are missing, the template
        // alone is reported.
        bool isNews = (!itemTemplate || !row) && reported.insert(type).second;
        if (isNews && !itemTemplate) {
            ReportHandled(EnumName(type), typeid(CollectableItem), "ItemTemplates", "There is no such model",
                          fmt::format("Collectable type skipped: '{}'", EnumName(type)));
        } else if (isNews) {
            Log::Error("[GAME DESIGN] {} is 1 unit long, as it has no row in CollectablesConfig; add one",
                       EnumName(type));
        }
        // Without a template there is nothing to place; without a row the item is still made, at
        // scale 1.
        if (!itemTemplate) continue;
        CollectableItem& item = templates_.Instantiate(*itemTemplate, levelRoot_);
        item.Construct(type, entry.position.ToVector3(), entry.rotation.ToQuaternion(),
                       Vec3(row ? row->defaultScaleOverride : 1));
        item.SetObjectActive(true);
        items_.push_back(&item);
        // What was in the air or on its way down when the level was left goes on falling.
        if (prevSession_ && entry.position.y != currentLevel_.table.position.y) item.PhysicsWakeUp();
    }
}

// Starts at 1, so an empty level or one of small items gives 1, while scales of 0.5 and 2.5 give
// 2.5. Only x is read, as CreateItems builds the scale from a single number. Swallowed items count
// too.
float LevelCreateManager::GetLargestItemSize() const {
    float largest = 1;
    for (const CollectableItem* item : items_) largest = std::max(largest, item->DefaultScale().x);
    return largest;
}

}  // namespace Features::LevelConfiguration
