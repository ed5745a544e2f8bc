#include "quarrow/gameplay/session/LevelSessionStateController.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/utilities/StringUtils.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

namespace StringUtils = Infrastructure::StringUtils;

LevelSessionStateController::LevelSessionStateController(
    const Infrastructure::AssetCatalogue& assets,
    const Engine::Collection<ILevelSessionSavable>& sessionSavables,
    const LevelSessionStateService& stateService, LevelService& levelService,
    Events::LevelStartedEvent& levelStartedEvent, Events::LevelFinishEvent& levelFinishEvent,
    Events::SecondChanceEvent& secondChanceEvent)
    : assets_(assets),
      sessionSavables_(sessionSavables),
      stateService_(stateService),
      levelService_(levelService),
      levelStartedEvent_(levelStartedEvent),
      levelFinishEvent_(levelFinishEvent),
      secondChanceEvent_(secondChanceEvent) {}

LevelSessionStateController::~LevelSessionStateController() = default;

LevelSessionState& LevelSessionStateController::State() const {
    return progress_->levelSessionState.Open<Features::Level::LevelSessionState>();
}

void LevelSessionStateController::Initialize() {
    sessionData_ = std::make_unique<LevelSessionData>();
    bool isSameLevel = State().lastLevelNumber == levelService_.CurrentLevelNumber();
    if (!isSameLevel || !stateService_.LevelSessionStateEnabled()) Finish(SessionStateType::None);
    if (stateService_.IsGameLevelInProcess()) Restore();
    subscriptions_ += levelStartedEvent_.Subscribe([this] { OnLevelStarted(); });
    subscriptions_ += levelFinishEvent_.Subscribe([this] { OnLevelFinished(); });
    subscriptions_ += secondChanceEvent_.Subscribe([this](bool isOpen) {
        State().state = isOpen ? SessionStateType::PendingResurrect : SessionStateType::InProcess;
    });
}

void LevelSessionStateController::Restore() {
    const auto& snapshot = State().sessionDataCompressedJson;
    if (!snapshot) return;
    try {
        *sessionData_ = Engine::FromJson<LevelSessionData>(StringUtils::DecompressString(*snapshot));
        if (sessionData_->level && !assets_.IsThere(TableKey(sessionData_->level->table.tableName)))
            throw std::runtime_error("there is no table " + sessionData_->level->table.tableName);
    } catch (const std::exception& error) {
        Engine::Log::Error(
            "[LevelSessionStateController] The snapshot can't be used, the level begins anew: {}",
            error.what());
        sessionData_ = std::make_unique<LevelSessionData>();
        Finish(SessionStateType::None);
        return;
    }
    for (ILevelSessionSavable* savable : sessionSavables_) savable->RestoreSessionState(*sessionData_);
}

void LevelSessionStateController::Save(Infrastructure::Progress&) {
    if (!stateService_.IsGameLevelInProcess()) return;
    for (ILevelSessionSavable* savable : sessionSavables_) savable->SaveSessionState(*sessionData_);
    State().sessionDataCompressedJson =
        StringUtils::CompressString(Engine::ToJson(*sessionData_, Engine::JsonStyle::Shared));
}

// A level that goes on keeps its record.
void LevelSessionStateController::OnLevelStarted() {
    if (stateService_.IsGameLevelInProcess()) return;
    State().lastLevelNumber = levelService_.CurrentLevelNumber();
    State().lastLevelId = levelService_.CurrentLevelSequence().id;
    State().state = SessionStateType::InProcess;
}

void LevelSessionStateController::OnLevelFinished() {
    if (!levelFinishEvent_.isWin) levelService_.RegisterLose();
    Finish(levelFinishEvent_.isWin ? SessionStateType::Win : SessionStateType::Loose);
}

void LevelSessionStateController::Finish(SessionStateType state) {
    State().state = state;
    State().ClearSessionData();
}

}  // namespace Features::Level
