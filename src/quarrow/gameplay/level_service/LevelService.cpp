#include "quarrow/gameplay/level_service/LevelService.h"

#include "engine/base/Log.h"
#include "engine/json/JsonWriter.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"

namespace Features::Level {

using namespace Engine;
using Infrastructure::AssetResolveException;
using LevelConfiguration::LevelDataAsset;
using LevelConfiguration::LevelParseException;
namespace LevelUtil = LevelConfiguration::LevelUtil;

namespace {

constexpr std::string_view Tag = "LevelService";

}  // namespace

LevelService::LevelService(const Infrastructure::ConfigProvider& configProvider,
                           Infrastructure::AssetProvider& assetProvider,
                           const Infrastructure::BuildInformationService& buildInformation)
    : levelConfig_(configProvider.Get<LevelConfiguration::LevelConfig>()),
      systemSettings_(configProvider.Get<Infrastructure::SystemSettingsConfig>()),
      assetProvider_(assetProvider),
      buildInformation_(buildInformation),
      order_(configProvider) {}

void LevelService::Load(Infrastructure::Progress& progress) {
    const Infrastructure::GameState& state = progress.gameState;
    currentLevelIndex_ = std::max(0, state.levelIdx);
    hasLoseOnCurrentLevel_ = state.loseOnCurrentLevel;
    scheduledLevelAdd_ = state.scheduledLevelAdd;
    levelStatistics_ = state.levelStatistics.Open<Level::LevelStatistics>();
    newLevelsData_ = state.newLevelsData.Open<LevelSequence::NewLevelsData>();
    restoredSessionStateLevelId_ =
        progress.levelSessionState.Open<Features::Level::LevelSessionState>().lastLevelId;
}

void LevelService::Save(Infrastructure::Progress& progress) {
    Infrastructure::GameState& state = progress.gameState;
    state.levelIdx = currentLevelIndex_;
    state.loseOnCurrentLevel = hasLoseOnCurrentLevel_;
    state.scheduledLevelAdd = scheduledLevelAdd_;
    state.levelStatistics.Open<Level::LevelStatistics>() = levelStatistics_;
    state.newLevelsData.Open<LevelSequence::NewLevelsData>() = newLevelsData_;
}

Task<> LevelService::InitializeAsync(CancellationToken token) {
    if (isInit_) co_return;
    if (scheduledLevelAdd_ > 0) {
        co_await ApplyScheduledAsync(token);
    } else {
        co_await SetCurrentLevelAsync(currentLevelIndex_, restoredSessionStateLevelId_, token);
    }
    isInit_ = true;
}

void LevelService::ScheduleIncrement() {
    Level::LevelStatistics& statistics = levelStatistics_;
    int number = CurrentLevelNumber();
    if (statistics.previousFinisedLevel < number) ++statistics.firstWinCount;
    statistics.previousFinisedLevel = number;
    statistics.currentLevelLoseCount = 0;
    statistics.totalWinCount = number;
    ++statistics.currentWinStreak;
    statistics.maxWinStreak = std::max(statistics.maxWinStreak, statistics.currentWinStreak);
    scheduledLevelAdd_ = 1;
    hasLoseOnCurrentLevel_ = false;
}

void LevelService::RegisterLose() {
    levelStatistics_.currentWinStreak = 0;
    levelStatistics_.previousFinisedLevel = CurrentLevelNumber();
    ++levelStatistics_.currentLevelLoseCount;
    hasLoseOnCurrentLevel_ = true;
}

Task<> LevelService::ApplyScheduledAsync(CancellationToken token) {
    int add = std::exchange(scheduledLevelAdd_, 0);
    if (add <= 0) co_return;
    int index = currentLevelIndex_ + add;
    order_.UpdateNewLevelsData(index, newLevelsData_);
    co_await SetCurrentLevelAsync(index, "", token);
    OnLevelIncremented.Raise();
}

Task<> LevelService::SetCurrentLevelAsync(int index, std::string unfinishedLevelId, CancellationToken token) {
    currentLevelIndex_ = std::max(0, index);
    currentLevelSequence_ = order_.Choose(currentLevelIndex_, unfinishedLevelId, newLevelsData_);
    co_await SetCurrentLevelDataAsync(currentLevelSequence_.id, token);
}

Task<> LevelService::SetCurrentLevelDataAsync(std::string levelId, CancellationToken token) {
    SetCurrentLevelContent(co_await GetLevelCfgData(std::move(levelId), std::move(token)));
}

void LevelService::SetCurrentLevelContent(LevelContent content) {
    std::tie(currentLevelData_, currentLevel_) = std::move(content);
    currentConfigTime_ = currentLevelData_.time;
    if (currentLevelSequence_.ReplacesLevelSettings()) {
        currentLevelData_.defaultSkin = currentLevelSequence_.skin;
        currentLevelData_.difficulty = currentLevelSequence_.difficulty;
        currentLevelData_.time = currentLevelSequence_.AdjustTime(currentConfigTime_);
    }
}

Task<LevelService::LevelContent> LevelService::GetLevelCfgData(std::string levelId,
                                                               CancellationToken token) const {
    std::exception_ptr failure;
    try {
        bool isInTable = !systemSettings_.SettingsData().useLevelFiles || levelConfig_.HasLevel(levelId);
        LevelContent level = isInTable ? levelConfig_.GetLevelByIdOrThrow(Tag, levelId)
                                       : co_await LoadLevelAsset(levelId, token);
        LevelUtil::GetTaskOrThrow(Tag, levelId, level.first.taskJson);
        co_return level;
    } catch (const LevelParseException& error) {
        failure = std::make_exception_ptr(
            LevelParseException(Tag, error.LevelId(), Handled(error.RequesterTag(), error.ErrorMessage())));
    } catch (const AssetResolveException& error) {
        token.ThrowIfCancelled();
        failure = std::make_exception_ptr(AssetResolveException(
            Tag, error.Key(), error.AssetType(), Handled(error.RequesterTag(), error.BodyText())));
    }
    Log::Error("{}", DescribeException(failure));
    co_return co_await LoadFallbackAsync(token);
}

Task<LevelService::LevelContent> LevelService::LoadFallbackAsync(CancellationToken token) const {
    try {
        co_return co_await LoadLevelAsset(FallbackLevelId(), token);
    } catch (const std::exception& error) {
        token.ThrowIfCancelled();
        Log::Error(
            "[LevelDesign] The fallback level of LevelSequenceConfig can't be played, so the shipped one is: "
            "{}",
            error.what());
    }
    co_return co_await LoadLevelAsset(order_.Lists().ShippedFallbackLevelId(), token);
}

std::string LevelService::Handled(std::string_view requesterTag, std::string_view message) const {
    return fmt::format("OK. Exception handled: '[{}] {}'. Fallback levelId: '{}'. Build: {}", requesterTag,
                       message, FallbackLevelId(), buildInformation_.GetBuildInfo());
}

Task<LevelService::LevelContent> LevelService::LoadLevelAsset(std::string levelId,
                                                              CancellationToken token) const {
    std::string key = LevelKey(levelId);
    LevelData data = *co_await assetProvider_.AddressableLoadAssetAsync<LevelDataAsset>(key, token);
    assetProvider_.ReleaseAsset(key);
    LevelConfiguration::Level level = LevelUtil::GetLevelOrThrow(Tag, data.id, data.levelJson);
    co_return LevelContent(std::move(data), std::move(level));
}

Task<> LevelService::ApplyFallbackLevelAsync(CancellationToken token) {
    std::string id = FallbackLevelId();
    if (GetCurrentLevelId() != id) {
        co_await SetCurrentLevelDataAsync(id, token);
    } else {  // the fallback is the one that can't be built
        id = order_.Lists().ShippedFallbackLevelId();
        SetCurrentLevelContent(co_await LoadLevelAsset(id, token));
    }
    currentLevelSequence_.id = id;
    currentLevelSequence_.difficulty = currentLevelData_.difficulty;
    currentLevelSequence_.skin = currentLevelData_.defaultSkin;
}

bool LevelService::CurrentLevelHasCollectable(CollectableType type) const {
    return std::ranges::any_of(currentLevel_.collectables,
                               [&](const auto& entry) { return entry.collectableType == type; });
}

void LevelService::ReportState(JsonWriter& json) const {
    json.Name("level").BeginObject();
    json.Name("number").Value(CurrentLevelNumber()).Name("id").Value(GetCurrentLevelId()).EndObject();
}

}  // namespace Features::Level
