#include "quarrow/journey/lost/QuitLevelController.h"

#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionStateService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/journey/lost/QuitLevelPopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopupController.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

QuitLevelController::QuitLevelController(
    Economy::LifeController& lifeController, Infrastructure::PopupService& popupService,
    const LevelService& levelService, const LevelSessionStateService& sessionStateService,
    SuperSpeed::SuperSpeedController& superSpeedController, LavaQuest::LavaQuestStateController& lavaQuest,
    LavaQuest::LavaQuestEventPopupController& lavaQuestPopups, Events::LevelFinishEvent& levelFinishEvent)
    : lifeController_(lifeController),
      popupService_(popupService),
      levelService_(levelService),
      sessionStateService_(sessionStateService),
      superSpeedController_(superSpeedController),
      lavaQuest_(lavaQuest),
      lavaQuestPopups_(lavaQuestPopups),
      levelFinishEvent_(levelFinishEvent) {}

QuitLevelController::~QuitLevelController() = default;

void QuitLevelController::Deinitialize() {
    tasks_.Clear();
    lostItems_ = {};
}

Engine::Task<> QuitLevelController::ShowQuitLevelPopupAsync() {
    quitLevelPopup_ = co_await popupService_.GetAsync<QuitLevelPopup>();
    quitLevelPopup_->SetUp([this](QuitLevelState state) { HandleQuit(state); });
    quitLevelPopup_->Initialize();
    quitLevelPopup_->ShowLife();
    quitLevelPopup_->Open();
}

void QuitLevelController::HandleQuit(QuitLevelState state) {
    if (!sessionStateService_.IsGameLevelInProcess()) {
        OnQuitHandled.Raise(false);
        return;
    }
    std::vector<LostItemData> lost = lostItems_ ? lostItems_() : std::vector<LostItemData>();
    auto isMoreThanALife = [](const LostItemData& item) { return item.lostItemType != LostItemType::Lives; };
    if (state == QuitLevelState::LoseLife && std::ranges::any_of(lost, isMoreThanALife)) {
        quitLevelPopup_->ShowLostItems(std::move(lost));
        return;
    }
    lifeController_.LoseLife();
    levelFinishEvent_.ExecuteWithFail(levelService_.GetCurrentLevelId(), levelService_.CurrentLevelNumber(),
                                      LoseReason::LevelExit, levelService_.GetCurrentLevelData().difficulty,
                                      levelService_.CurrentLevelLoseCount());
    superSpeedController_.HandleLevelFinish(false);
    lavaQuest_.ScheduleActionLoose();
    quitLevelPopup_->Close();
    tasks_.Run(FinishQuitAsync());
}

Engine::Task<> QuitLevelController::FinishQuitAsync() {
    co_await lavaQuestPopups_.PlayScheduledActionAsync();
    OnQuitHandled.Raise(true);
}

}  // namespace Features::Level
