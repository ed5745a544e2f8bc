// The player's way through the levels: which level is current, its content, and how often it was won and
// lost. Every feature compares its unlock level with CurrentLevelNumber. A win is scheduled when it happens
// and applied on the way out of the level; a loss is registered and changes no index. Lives for the whole
// run.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/level_service/LevelOrder.h"
#include "quarrow/gameplay/level_service/LevelSource.h"

namespace Infrastructure {
class AssetProvider;
class BuildInformationService;
class ConfigProvider;
class SystemSettingsConfig;
}  // namespace Infrastructure

namespace Features::Level {

using LevelConfiguration::LevelData;
using LevelSequence::CurrentLevelSequenceInfo;

class LevelService final : public LevelConfiguration::ILevelSource,
                           public Infrastructure::ISystemInitializableAsync,
                           public Infrastructure::ISystemDeinitializable,
                           public Infrastructure::ISavable,
                           public Infrastructure::IStateReporter {
public:
    LevelService(const Infrastructure::ConfigProvider& configProvider,
                 Infrastructure::AssetProvider& assetProvider,
                 const Infrastructure::BuildInformationService& buildInformation);

    // After a win was applied: the new level is current.
    Engine::Event<> OnLevelIncremented;

    int CurrentLevelIndex() const { return currentLevelIndex_; }
    int CurrentLevelNumber() const override { return currentLevelIndex_ + 1; }

    const std::string& GetCurrentLevelId() const { return currentLevelSequence_.id; }
    const CurrentLevelSequenceInfo& CurrentLevelSequence() const { return currentLevelSequence_; }
    // Its time, difficulty and skin are those to play with.
    const LevelData& GetCurrentLevelData() const override { return currentLevelData_; }
    // The time as the level's designer set it.
    float CurrentConfigTime() const { return currentConfigTime_; }
    bool CurrentLevelHasCollectable(CollectableType type) const;

    const Level::LevelStatistics& LevelStatistics() const { return levelStatistics_; }
    int CurrentLevelLoseCount() const override { return levelStatistics_.currentLevelLoseCount; }
    bool HasLoseOnCurrentLevel() const override { return hasLoseOnCurrentLevel_; }

    // A win. The next level becomes current with ApplyScheduledAsync, at the latest when the game starts
    // again.
    void ScheduleIncrement();
    Engine::Task<> ApplyScheduledAsync(Engine::CancellationToken token);
    void RegisterLose();

    // `unfinishedLevelId`: a level to go on with in place of the order's; may be empty.
    Engine::Task<> SetCurrentLevelAsync(int index, std::string unfinishedLevelId,
                                        Engine::CancellationToken token);

    bool IsSequenceOff() const override { return order_.IsSequenceOff(currentLevelIndex_); }
    std::string FallbackLevelId() const override { return order_.Lists().FallbackLevelId(); }
    Engine::Task<> ApplyFallbackLevelAsync(Engine::CancellationToken token) override;

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override { isInit_ = false; }
    void Load(Infrastructure::Progress& progress) override;
    void Save(Infrastructure::Progress& progress) override;
    void ReportState(Engine::JsonWriter& json) const override;

private:
    using LevelContent = std::pair<LevelData, LevelConfiguration::Level>;

    Engine::Task<> SetCurrentLevelDataAsync(std::string levelId, Engine::CancellationToken token);
    void SetCurrentLevelContent(LevelContent content);
    Engine::Task<LevelContent> GetLevelCfgData(std::string levelId, Engine::CancellationToken token) const;
    Engine::Task<LevelContent> LoadFallbackAsync(Engine::CancellationToken token) const;
    Engine::Task<LevelContent> LoadLevelAsset(std::string levelId, Engine::CancellationToken token) const;
    std::string Handled(std::string_view requesterTag, std::string_view message) const;

    const LevelConfiguration::LevelConfig& levelConfig_;
    const Infrastructure::SystemSettingsConfig& systemSettings_;
    Infrastructure::AssetProvider& assetProvider_;
    const Infrastructure::BuildInformationService& buildInformation_;
    LevelSequence::LevelOrder order_;

    int currentLevelIndex_ = 0;
    int scheduledLevelAdd_ = 0;  // 0 or 1
    bool hasLoseOnCurrentLevel_ = false;
    Level::LevelStatistics levelStatistics_;
    LevelSequence::NewLevelsData newLevelsData_;
    std::string restoredSessionStateLevelId_;

    CurrentLevelSequenceInfo currentLevelSequence_;
    LevelData currentLevelData_;
    LevelConfiguration::Level currentLevel_;
    float currentConfigTime_ = 0;
    bool isInit_ = false;
};

}  // namespace Features::Level
