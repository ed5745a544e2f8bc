// Builds the level that is to be played: its table in its skin, and every thing on it. The rest of the level
// scene takes them from here. A level that is resumed is built from its snapshot instead.
#pragma once

#include <optional>
#include <set>

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/StateReport.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"

namespace Engine {
class Random;
class RenderWorld;
class SceneObject;
}  // namespace Engine
namespace Infrastructure {
class AssetProvider;
class BuildInformationService;
class ConfigProvider;
}  // namespace Infrastructure
namespace Features::Level {
class CollectableItem;
class CollectablesConfig;
class ItemTemplates;
}  // namespace Features::Level

namespace Features::LevelConfiguration {

class LevelTableModelMap;
class LevelTableSkinConfiguration;
class LevelTableView;

class LevelCreateManager final : public Infrastructure::ISystemInitializableAsync,
                                 public Infrastructure::IEssential,
                                 public Infrastructure::ISystemDeinitializable,
                                 public Infrastructure::IStateReporter,
                                 public Features::Level::ILevelSessionSavable {
public:
    using CollectableItem = Features::Level::CollectableItem;
    using LevelSessionData = Features::Level::LevelSessionData;

    LevelCreateManager(ILevelSource& levelSource, Infrastructure::AssetProvider& assetProvider,
                       const Infrastructure::ConfigProvider& configProvider,
                       Features::Level::ItemTemplates& templates, const LevelTableModelMap& tableModels,
                       const LevelTableSkinConfiguration& tableSkins, Engine::RenderWorld& renderWorld,
                       Engine::Random& random,
                       const Infrastructure::BuildInformationService* buildInformation,
                       Engine::SceneObject& levelRoot);
    ~LevelCreateManager() override;

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;
    void ReportState(Engine::JsonWriter& json) const override;

    // Where the hole starts.
    Engine::Vec3 GetCharacterSpawnPoint() const { return currentLevel_.spawnPointPosition.ToVector3(); }
    // In the order of placing; swallowed ones stay on the list.
    const std::vector<CollectableItem*>& GetItems() const { return items_; }
    float GetLargestItemSize() const;
    LevelTableView& GetTable() const { return *tableView_; }
    Engine::SceneObject& GetLevelRoot() const { return levelRoot_; }

private:
    struct PrevSession {
        Level level;
        LevelTableSkin skin;
    };

    // The level, or a fallback that can be built.
    Engine::Task<> CreateLevelAndTableAsync(Engine::CancellationToken token);
    Engine::Task<> TryCreateAsync(Engine::CancellationToken token);
    // A failure that the level survives.
    void ReportHandled(const std::string& key, const std::type_info& asset, std::string_view tag,
                       std::string_view failure, std::string_view remedy) const;
    void CreateLevelByConfig();
    Engine::Task<> CreateTableAsync(Engine::CancellationToken token);
    void CreateItems();
    std::set<const CollectableData*> ChooseBombsToLeaveOut();

    ILevelSource& levelSource_;
    Infrastructure::AssetProvider& assetProvider_;
    const Features::Level::CollectablesConfig& collectables_;
    Features::Level::ItemTemplates& templates_;
    const LevelTableModelMap& tableModels_;
    const LevelTableSkinConfiguration& tableSkins_;
    Engine::RenderWorld& renderWorld_;
    Engine::Random& random_;
    const Infrastructure::BuildInformationService* buildInformation_;
    Engine::SceneObject& levelRoot_;

    std::optional<PrevSession> prevSession_;
    Level currentLevel_;
    LevelTableSkin currentSkin_{};
    LevelTableView* tableView_ = nullptr;
    std::vector<CollectableItem*> items_;
    bool isInit_ = false;
};

}  // namespace Features::LevelConfiguration
