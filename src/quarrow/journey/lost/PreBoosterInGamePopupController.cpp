#include "quarrow/journey/lost/PreBoosterInGamePopupController.h"

#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Features::Boosters {

PreBoosterInGamePopupController::PreBoosterInGamePopupController(
    const Level::LevelService& levelService, const Economy::LifeController& lifeController,
    Economy::LifeUiController& lifeUiController, Level::LevelOutcome& outcome,
    Infrastructure::SceneLoadController& sceneLoadController, PreBoosterSelection& selection)
    : levelService_(levelService),
      lifeController_(lifeController),
      lifeUiController_(lifeUiController),
      outcome_(outcome),
      sceneLoadController_(sceneLoadController),
      selection_(selection) {}

void PreBoosterInGamePopupController::Initialize() {
    losing_ = outcome_.OnLost.Subscribe([this] { ShowPopup(); });
}

void PreBoosterInGamePopupController::Deinitialize() {
    losing_.Dispose();
    tasks_.Clear();
}

void PreBoosterInGamePopupController::ShowPopup() {
    Infrastructure::PlaySound(Infrastructure::SfxType::LooseOpen);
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
    outcome_.GoOn();
}

}  // namespace Features::Boosters
