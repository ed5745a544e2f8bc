/*
 * Fills the menu's start button and turns its clicks, and start requests from elsewhere, into one
 * OnStartClicked event. Both ways meet in StartLevel, which checks the lives first. No level is
 * loaded here; that is left to those who listen to the event. Between Initialize and Deinitialize
 * the button also follows the HUD's switching of taps.
 */
#include "quarrow/journey/menu/StartLevelButtonController.h"

#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::MainMenu {

StartLevelButtonController::StartLevelButtonController(const Infrastructure::MainUIProvider& mainUIProvider,
                                                       const Level::LevelService& levelService,
                                                       const Economy::LifeController& lifeController,
                                                       Economy::LifeUiController& lifeUiController,
                                                       const WinStreak::WinStreakStateController* winStreak,
                                                       Infrastructure::InputUiService& inputUiService,
                                                       Events::StartLevelRequest& startLevelRequest)
    : startLevelButtonView_(mainUIProvider.Hud().Part<StartLevelButtonView>()),
      levelService_(levelService),
      lifeController_(lifeController),
      lifeUiController_(lifeUiController),
      winStreak_(winStreak),
      inputUiService_(inputUiService),
      startLevelRequest_(startLevelRequest) {}

void StartLevelButtonController::Initialize() {
    // The button keeps what it is given here, so number, difficulty and streak factor are those at
    // the menu's beginning.
    startLevelButtonView_.Initialize(levelService_.CurrentLevelNumber(),
                                     levelService_.GetCurrentLevelData().difficulty,
                                     WinStreak::RewardMultiplier(winStreak_));
    subscriptions_ += startLevelButtonView_.OnClicked.Subscribe([this] { StartLevel(); });
    subscriptions_ += startLevelRequest_.Subscribe([this] { StartLevel(); });
    // When the program ends, the button may be gone before the taps come back.
    subscriptions_ +=
        inputUiService_.OnHudTapsChange().Subscribe([view = Engine::Ref(startLevelButtonView_)](bool isOn) {
            if (view) view->SetTappable(isOn);
        });
}

void StartLevelButtonController::Deinitialize() {
    // Subscriptions go first, so that neither a click nor a request can start a level while the
    // button is taken down.
    subscriptions_.Clear();
    startLevelButtonView_.Deinitialize();
}

void StartLevelButtonController::StartLevel() {
    // The amount counts only without infinite life: with it, a player at 0 lives still gets
    // through. Otherwise 0 leads to the offer and the event isn't raised, so no listener sees the
    // attempt.
    if (!lifeController_.IsInfiniteLife() && lifeController_.LifeAmount() <= 0) {
        lifeUiController_.ShowBuyLifePopup();
        return;
    }
    // Number and difficulty are read anew at the click, not kept from Initialize.
    OnStartClicked.Raise(
        {levelService_.CurrentLevelNumber(), levelService_.GetCurrentLevelData().difficulty});
}

}  // namespace Features::MainMenu
