#include "quarrow/gameplay/super_speed/SuperSpeedController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelSource.h"
#include "quarrow/gameplay/super_speed/SuperSpeedConfig.h"
#include "quarrow/gameplay/super_speed/SuperSpeedState.h"

namespace Features::SuperSpeed {

SuperSpeedController::SuperSpeedController(const Infrastructure::ConfigProvider& configProvider,
                                           const LevelConfiguration::ILevelSource& levelSource)
    : config_(configProvider.Get<SuperSpeedConfig>()),
      levelSource_(levelSource),
      ownState_(std::make_unique<SuperSpeedState>()),
      state_(ownState_.get()) {}

SuperSpeedController::~SuperSpeedController() = default;

void SuperSpeedController::Load(Infrastructure::Progress& progress) {
    state_ = &progress.superSpeedState.Open<SuperSpeedState>();
}

bool SuperSpeedController::IsFeatureEnabled() const {
    return config_.Data().isFeatureEnabled;
}
bool SuperSpeedController::IsAnnounced() const {
    return levelSource_.CurrentLevelNumber() >= config_.Data().announceLevel;
}
bool SuperSpeedController::IsUnlocked() const {
    return levelSource_.CurrentLevelNumber() >= config_.Data().unlockLevel;
}
int SuperSpeedController::WinCount() const {
    return state_->winCounter;
}
int SuperSpeedController::MaxWinCount() const {
    return config_.Data().maxWinCount;
}
int SuperSpeedController::UnlockLevel() const {
    return config_.Data().unlockLevel;
}
bool SuperSpeedController::IsSuperSpeedActive() const {
    return isCheated_ || (IsFeatureEnabled() && IsUnlocked() && WinCount() >= MaxWinCount());
}

bool SuperSpeedController::HasNews() const {
    return IsSuperSpeedActive() && !state_->isPopupShown;
}
void SuperSpeedController::SetNewsShown() {
    state_->isPopupShown = true;
}

void SuperSpeedController::HandleLevelFinish(bool isWin) {
    if (!IsFeatureEnabled() || !IsUnlocked()) return;
    if (isWin) {
        state_->winCounter = std::min(WinCount() + 1, MaxWinCount());
        return;
    }
    if (IsSuperSpeedActive()) state_->winCounter = 0;
    state_->isPopupShown = false;
}

void SuperSpeedController::CheatReset() {
    isCheated_ = false;
    state_->winCounter = 0;
}

}  // namespace Features::SuperSpeed
