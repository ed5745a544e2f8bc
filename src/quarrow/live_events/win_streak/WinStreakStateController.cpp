#include "quarrow/live_events/win_streak/WinStreakStateController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/live_events/win_streak/WinStreakState.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::WinStreak {

WinStreakStateController::WinStreakStateController(
    const Infrastructure::ConfigProvider& configProvider, const Level::LevelService& levelService,
    const Level::LevelSessionStateService& levelSessionStateService,
    Events::LevelStartedEvent& levelStartedEvent, Events::LevelFinishEvent& levelFinishEvent)
    : config_(configProvider.Get<WinStreakConfig>()),
      levelService_(levelService),
      levelSessionStateService_(levelSessionStateService),
      levelStartedEvent_(levelStartedEvent),
      levelFinishEvent_(levelFinishEvent) {}

void WinStreakStateController::Load(Infrastructure::Progress& progress) {
    saveState_ = &progress.gameState.winStreak.Open<WinStreakState>();
}

void WinStreakStateController::Initialize() {
    winStreakMaxLevel_ = config_.GetMaxWinStreakLevel();
    if (IsGameLevelFailed()) saveState_->winStreakLevel = saveState_->levelBeginCount = 0;
    previousLevel_ = saveState_->winStreakLevel;
    subscriptions_ += levelStartedEvent_.Subscribe([this] { OnLevelStarted(); });
    subscriptions_ += levelFinishEvent_.Subscribe([this] { OnLevelFinished(); });
}

void WinStreakStateController::Deinitialize() {
    subscriptions_.Clear();
}

// A level that was lost without an event, as when the game was closed in it.
bool WinStreakStateController::IsGameLevelFailed() const {
    return saveState_->levelBeginCount > 0 &&
           levelSessionStateService_.IsGameLevelLost(saveState_->startedLevelNumber);
}

// ---- How it stands

bool WinStreakStateController::IsFeatureEnabled() const {
    return config_.WinStreakFeature().isFeatureEnabled;
}
int WinStreakStateController::UnlockLevel() const {
    return config_.WinStreakFeature().unlockLevel;
}
bool WinStreakStateController::IsUnlocked() const {
    return IsFeatureEnabled() && levelService_.CurrentLevelNumber() >= UnlockLevel();
}
int WinStreakStateController::CurrentLevel() const {
    return IsFeatureEnabled() ? saveState_->winStreakLevel : 0;
}
const WinStreakData& WinStreakStateController::GetWinStreakData(int level) const {
    return config_.GetWinStreakData(level);
}
bool WinStreakStateController::IsMultiplierEnabled() const {
    return IsFeatureEnabled() && config_.WinStreakFeature().isMultiplierEnabled;
}
int WinStreakStateController::RewardMultiplier() const {
    return IsMaxLevel() && IsMultiplierEnabled() ? config_.WinStreakFeature().rewardMultiplier : 1;
}

// ---- What happens to it

void WinStreakStateController::HandleWin() {
    // The level that the win opens counts.
    if (!IsFeatureEnabled() || levelService_.CurrentLevelNumber() + 1 < UnlockLevel()) return;
    SetLevel(std::min(saveState_->winStreakLevel + 1, MaxLevel()));
    saveState_->levelBeginCount = 0;
}

void WinStreakStateController::SetLevel(int level) {
    previousLevel_ = std::exchange(saveState_->winStreakLevel, level);
}

void WinStreakStateController::OnLevelStarted() {
    if (!IsFeatureEnabled()) return;
    if (saveState_->startedLevelNumber < levelStartedEvent_.LevelNumber()) saveState_->levelBeginCount = 0;
    ++saveState_->levelBeginCount;
    saveState_->startedLevelNumber = levelStartedEvent_.LevelNumber();
}

void WinStreakStateController::OnLevelFinished() {
    if (!levelFinishEvent_.isWin && IsFeatureEnabled()) SetLevel(0);
}

}  // namespace Features::WinStreak
