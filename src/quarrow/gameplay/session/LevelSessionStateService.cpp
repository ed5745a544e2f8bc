#include "quarrow/gameplay/session/LevelSessionStateService.h"

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/session/LevelSessionStateControlConfiguration.h"

namespace Features::Level {

void LevelSessionStateControlConfiguration::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<FeatureDataList>(json);
}

LevelSessionStateService::LevelSessionStateService(const LevelService& levelService,
                                                   const Infrastructure::ConfigProvider& configProvider)
    : levelService_(levelService), config_(configProvider.Get<LevelSessionStateControlConfiguration>()) {}

const LevelSessionState& LevelSessionStateService::State() const {
    return progress_->levelSessionState.Open<Features::Level::LevelSessionState>();
}

SessionStateType LevelSessionStateService::CurrentState() const {
    return State().state;
}

bool LevelSessionStateService::LevelSessionStateEnabled() const {
    return config_.IsFeatureUnlocked();
}

bool LevelSessionStateService::IsGameLevelInProcess() const {
    using enum SessionStateType;
    return State().lastLevelNumber == levelService_.CurrentLevelNumber() &&
           (State().state == InProcess || State().state == PendingResurrect);
}

bool LevelSessionStateService::IsGameLevelLost(int levelNumber) const {
    if (!LevelSessionStateEnabled()) return State().state != SessionStateType::Win;
    return State().state == SessionStateType::Loose && levelNumber == State().lastLevelNumber &&
           levelNumber == levelService_.CurrentLevelNumber();
}

}  // namespace Features::Level
