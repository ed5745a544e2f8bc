#include "quarrow/journey/lost/PreBoosterInGamePopupController.h"

#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/lost/QuitLevelController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Features::Boosters {

PreBoosterInGamePopupController::PreBoosterInGamePopupController(
    const Level::LevelService& levelService, const Economy::LifeController& lifeController,
    Economy::LifeUiController& lifeUiController, Level::QuitLevelController& quitLevelController,
    Infrastructure::SceneLoadController& sceneLoadController, PreBoosterSelection& selection)
    : levelService_(levelService),
      lifeController_(lifeController),
      lifeUiController_(lifeUiController),
      quitLevelController_(quitLevelController),
      sceneLoadController_(sceneLoadController),
      selection_(selection) {}

void PreBoosterInGamePopupController::Initialize() {
    quitting_ = quitLevelController_.OnQuitHandled.Subscribe(
        [this](bool withLoose) { withLoose ? ShowPopup() : sceneLoadController_.LoadNextScene(); });
}

void PreBoosterInGamePopupController::Deinitialize() {
    quitting_.Dispose();
    tasks_.Clear();
}

void PreBoosterInGamePopupController::ShowPopup() {
    tasks_.Run(selection_.OpenPopupAsync({.level = levelService_.CurrentLevelNumber(),
                                          .difficulty = levelService_.GetCurrentLevelData().difficulty,
                                          .isLost = true,
                                          .onStart = [this] { Retry(); },
                                          .onClose = [this] { Leave(); }}));
}

void PreBoosterInGamePopupController::Retry() {
    if (lifeController_.LifeAmount() <= 0 && !lifeController_.IsInfiniteLife()) {
        lifeUiController_.ShowBuyLifePopup();
        return;
    }
    selection_.HandOver();
    sceneLoadController_.LoadGameScene();
}

void PreBoosterInGamePopupController::Leave() {
    selection_.ClosePopup();
    sceneLoadController_.LoadNextScene();
}

}  // namespace Features::Boosters
